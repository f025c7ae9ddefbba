/** Types that the system shows in a viewer or editor. Those made to carry macros are left out. */
export const DOCUMENT_TYPES = new Set(
  [
    'pdf ofd doc docx rtf odt wps xls xlsx ods et ppt pptx odp dps dwg dxf',
    'png jpg jpeg gif bmp webp tif tiff heic svg',
    'txt md markdown csv tsv json xml yaml yml log html htm eml',
  ].flatMap((types) => types.split(' ')),
);
