/**
 * Types that the system shows in a viewer or editor. Left out are those made to carry macros, and those that the
 * browser opens with the scripts in them: html, svg, xml.
 */
export const DOCUMENT_TYPES = new Set(
  [
    'pdf ofd doc docx rtf odt wps xls xlsx ods et ppt pptx odp dps dwg dxf',
    'png jpg jpeg gif bmp webp tif tiff heic',
    'txt md markdown csv tsv json yaml yml log eml',
  ].flatMap((types) => types.split(' ')),
);
