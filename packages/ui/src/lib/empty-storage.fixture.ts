// Each test file begins as on a new computer: the browser still has what the file before it in the same window stored.
localStorage.clear();
sessionStorage.clear();
