/**
 * Wording for the number format, its checks and the confirmation before it changes. GST's
 * 16-character limit covers prefix, year, separators, digits and suffix together: I-26-000001
 * takes 11 and I26000001 takes 9, so dropping separators frees two. Without a separator a suffix
 * of 5 would turn 000001 into 0000015, which is why suffixDigitNoSep asks for a letter. The start
 * messages guard against reusing or skipping numbers within a year. Both tooLong texts take
 * {example}, {length} and {max}, and the branch one also needs {code}.
 */
export const numberingSettings = {
  nextInvoiceAt: "Next invoice at {branch}",
  lengthHint: "GST allows 16 characters. The longest this can print is {example}.",
  resetDesc: "Financial year: 1 April. Calendar year: 1 January.",
  startLocked: "Numbers are already issued this year, so it can’t skip ahead.",
  startWhole: "Enter a whole number, 1 or more.",
  startBelowFloor: "Numbers below {min} were already printed this year. Start at {min} or later.",
  startTooBig: "That needs more digits than this format has. The most it can print is {max}.",
  suffixInvalid: "A suffix may use A–Z, 0–9, - and /, and must start and end with a letter or digit.",
  suffixDigitNoSep: "With no separator, a suffix must start with a letter, or it runs into the number.",
  prefixRequired: "Only invoices may have no prefix",
  tooLong: "At its longest this prints {example} - {length} characters. GST allows at most {max}.",
  tooLongAtBranch:
    "At the branch coded {code} this prints {example} - {length} characters. GST allows at most {max}.",
  tryPrefix: "A prefix of {prefix} fits.",
  confirmTitle: "Change document numbering?",
  confirmBody:
    "Issued documents keep their numbers. New documents use the new format, so this financial year will contain both.",
  confirmStarts:
    "The series you gave a start will begin there. Once a number is issued from it, its start cannot be changed again this year.",
  confirmYearHidden:
    "The year will no longer print, so the same numbers come round again every financial year. GST allows that, because each financial year is its own series.",
  sep: {
    dash: "Hyphen  I-26-000001",
    slash: "Slash  I/26/000001",
    none: "None  I26000001",
  },
  mode: {
    off: {
      desc: "Every bill comes from the one series. A till cannot bill while the internet is down.",
    },
  },
};
