import { strToU8, zipSync } from 'fflate';
import { colours, type Theme } from './colours.ts';
import { HEIGHT, WIDTH, type Mark, type Slide } from './layout.ts';
import { frame, slideRelations } from './pptx-frame.ts';
import { escapeXml } from './xml.ts';

type Text = Extract<Mark, { kind: 'text' }>;

/** Office measures in these; a pixel here is three quarters of a point. */
const EMU = 9525;
const emu = (pixels: number) => Math.round(pixels * EMU);

const SPACES =
  'xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:p="http://schemas.openxmlformats.org/presentationml/2006/main"';

/** A slide deck whose text can be edited. */
export function toPptx(slides: Slide[], theme: Theme, title: string): Uint8Array {
  const files: Record<string, Uint8Array> = {};
  const add = (path: string, xml: string) => {
    files[path] = strToU8(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n${xml}`);
  };
  for (const [path, xml] of Object.entries(
    frame(slides.length, title, SPACES, emu(WIDTH), emu(HEIGHT)),
  )) {
    add(path, xml);
  }
  for (const [i, slide] of slides.entries()) {
    add(`ppt/slides/slide${i + 1}.xml`, slideXml(slide, theme));
    add(`ppt/slides/_rels/slide${i + 1}.xml.rels`, slideRelations);
  }
  return zipSync(files);
}

function slideXml(slide: Slide, theme: Theme): string {
  const shapes = joinLines(slide).map((mark, i) => shape(mark, i + 2, theme));
  return `<p:sld ${SPACES}><p:cSld><p:bg><p:bgPr>${fill(colours[theme].page)}<a:effectLst/></p:bgPr></p:bg><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${shapes.join('')}</p:spTree></p:cSld><p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sld>`;
}

/** Lines that stand below each other in one style belong into one text box. */
function joinLines(slide: Slide): Mark[] {
  const joined: Mark[] = [];
  for (const mark of slide) {
    const above =
      mark.kind === 'text' &&
      joined.findLast(
        (one): one is Text =>
          one.kind === 'text' &&
          one.y + one.lines.length * one.leading === mark.y &&
          (['x', 'width', 'size', 'tone', 'strong', 'mono'] as const).every(
            (key) => one[key] === mark[key],
          ),
      );
    if (above) above.lines = [...above.lines, ...mark.lines];
    else joined.push({ ...mark });
  }
  return joined;
}

const fill = (hex: string) =>
  `<a:solidFill><a:srgbClr val="${hex.slice(1).toUpperCase()}"/></a:solidFill>`;

function shape(mark: Mark, id: number, theme: Theme): string {
  const colour = fill(colours[theme][mark.tone]);
  const isText = mark.kind === 'text';
  const height = isText ? mark.lines.length * mark.leading : mark.height;
  return `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="${isText ? '文字' : '线条'} ${id}"/><p:cNvSpPr${isText ? ' txBox="1"' : ''}/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="${emu(mark.x)}" y="${emu(mark.y)}"/><a:ext cx="${emu(mark.width)}" cy="${emu(height)}"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom>${isText ? '<a:noFill/>' : `${colour}<a:ln><a:noFill/></a:ln>`}</p:spPr><p:txBody><a:bodyPr wrap="none" lIns="0" tIns="0" rIns="0" bIns="0"/><a:lstStyle/>${isText ? paragraphs(mark, colour) : '<a:p><a:endParaRPr lang="zh-CN"/></a:p>'}</p:txBody></p:sp>`;
}

function paragraphs({ lines, size, leading, strong, mono }: Text, colour: string): string {
  const font = mono ? 'Consolas' : 'Microsoft YaHei';
  const style = `<a:rPr lang="zh-CN" sz="${Math.round(size * 75)}"${strong ? ' b="1"' : ''}>${colour}<a:latin typeface="${font}"/><a:ea typeface="Microsoft YaHei"/></a:rPr>`;
  const spacing = `<a:pPr><a:lnSpc><a:spcPts val="${Math.round(leading * 75)}"/></a:lnSpc></a:pPr>`;
  return lines
    .map((line) => `<a:p>${spacing}<a:r>${style}<a:t>${escapeXml(line)}</a:t></a:r></a:p>`)
    .join('');
}
