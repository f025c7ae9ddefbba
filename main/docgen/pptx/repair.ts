/*
 * Unpacks a written package, corrects its XML parts by text replacement and packs it again.
 * `repairPptx` picks the parts, `repairPart` chooses the rules by path, and workbooks embedded
 * behind charts go through the same function recursively. Parts that are neither XML nor
 * workbooks, such as images and relationships, pass unchanged.
 */
import { strFromU8, strToU8, unzipSync, zipSync, type Unzipped } from 'fflate';
import { SOFT_BREAK } from './style.ts';

// The writer's files break the format's rules in a dozen places, and PowerPoint offers to repair them.

const SHAPE = /<p:sp>.*?<\/p:sp>/gs;
const NO_TEXT = '<p:txBody><a:bodyPr/><a:lstStyle/><a:p><a:endParaRPr/></a:p></p:txBody>';

/**
 * Splits one run at its soft breaks. `look` holds the run's properties and is repeated in each
 * piece and break, so 甲\v乙 becomes two runs of the same format with a break between them.
 */
function breakLines(run: string, look: string, text: string): string {
  if (!text.includes(SOFT_BREAK)) return run;
  const lines = text.split(SOFT_BREAK).map((line) => `<a:r>${look}<a:t>${line}</a:t></a:r>`);
  return lines.join(`<a:br>${look}</a:br>`);
}

function repairSlide(xml: string): string {
  // Starts anew for each part, as ids need to differ only within one: three shapes get 1, 2 and 3.
  let id = 0;
  return (
    xml
      .replaceAll(SHAPE, (shape) =>
        shape.includes('<p:txBody>') ? shape : shape.replace('</p:sp>', `${NO_TEXT}</p:sp>`),
      )
      .replaceAll(/<p:bgPr>((?:(?!effectLst).)*?)<\/p:bgPr>/gs, '<p:bgPr>$1<a:effectLst/></p:bgPr>')
      .replaceAll(/<a:ln><\/a:ln>|<a:ln\/>/g, '')
      .replaceAll(/(<a:tcPr[^>]*)anchor="mid"/g, '$1anchor="ctr"')
      .replaceAll(/<a:r>(.*?)<a:t>([^<]*)<\/a:t><\/a:r>/gs, breakLines)
      // Tables are numbered apart from the other shapes, so that two may share a number.
      .replaceAll(/<p:cNvPr id="\d+"/g, () => `<p:cNvPr id="${(id += 1)}"`)
  );
}

function repairChart(xml: string): string {
  // Of three axis ids in a row the first two stay. A point with an empty value is dropped, which
  // leaves a gap in the data.
  const repaired = xml
    .replaceAll(/((?:<c:axId [^>]*\/>\s*){2})<c:axId [^>]*\/>/g, '$1')
    .replaceAll(/<c:pt idx="\d+"><c:v><\/c:v><\/c:pt>/g, '');
  if (!xml.includes('<c:lineChart>')) return repaired;
  // The format fixes the order of elements: grouping comes first in a line chart, and a series has
  // its marker before its data labels. `invertIfNegative` belongs to bars, not lines.
  return repaired
    .replace('<c:lineChart>', '<c:lineChart><c:grouping val="standard"/>')
    .replaceAll('<c:invertIfNegative val="0"/>', '')
    .replaceAll(/(<c:dLbls>(?:(?!<c:dLbls>).)*?<\/c:dLbls>)(<c:marker>.*?<\/c:marker>)/gs, '$2$1');
}

/** The workbook behind a chart names a table that its sheet doesn't have. */
const UNUSED_TABLE = /^xl\/(tables|worksheets\/_rels)\//;

function repairPart(name: string, xml: string, parts: Unzipped): string {
  if (name === '[Content_Types].xml') {
    return xml.replaceAll(/<Override PartName="\/([^"]+)"[^>]*\/>/g, (entry, part: string) =>
      part in parts ? entry : '',
    );
  }
  // This and the chart rule must come before the general `ppt/` test, which would match their
  // paths too.
  if (name.startsWith('ppt/notesMasters/')) return xml.replaceAll(SHAPE, '');
  if (name.startsWith('ppt/charts/')) return repairChart(xml);
  if (name.startsWith('xl/worksheets/')) return xml.replaceAll('<v></v>', '');
  return name.startsWith('ppt/') ? repairSlide(xml) : xml;
}

export function repairPptx(file: Uint8Array): Uint8Array<ArrayBuffer> {
  // Parts are left out before the loop, so that `[Content_Types].xml` is compared with what
  // remains and loses the entries of dropped ones.
  const parts = unzipSync(file, {
    filter: ({ name }) => !name.endsWith('/') && !UNUSED_TABLE.test(name),
  });
  for (const [name, bytes] of Object.entries(parts)) {
    if (name.endsWith('.xml')) parts[name] = strToU8(repairPart(name, strFromU8(bytes), parts));
    else if (name.endsWith('.xlsx')) parts[name] = repairPptx(bytes);
  }
  return zipSync(parts);
}
