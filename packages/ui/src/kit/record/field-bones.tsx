const FIELDS = [0, 1, 2, 3, 4, 5, 6, 7];

/** Grey bars in the shape of a form or a record, while it is read. */
export const FieldBones = () => (
  <div
    aria-hidden="true"
    className="grid w-full max-w-[58rem] flex-1 grid-cols-[repeat(auto-fit,minmax(14rem,1fr))] content-start gap-4 p-4"
  >
    {FIELDS.map((field) => (
      <div key={field} className="flex flex-col gap-2">
        <span className="bone w-24" />
        <span className="bone h-8" />
      </div>
    ))}
  </div>
);
