/*
 * Writes the XML parts that surround the slides and returns them as a record from path to content.
 * `frame` keeps one list of parts, from which the content types follow, and `relations` numbers
 * its targets by position. The XML refers to those numbers as `r:id`, so a target that moves in
 * its list needs its references changed too. The slides themselves and their relations are not in
 * the record: the caller has to add `ppt/slides/slide1.xml` and so on, for which `slideRelations`
 * is exported.
 */
import { escapeXml } from './xml.ts';

// Everything a presentation must have besides its slides: one master, one empty layout, one theme.

const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
/**
 * Serves both as the start of XML namespaces and as that of the relationship type for the core
 * properties.
 */
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const PART = 'application/vnd.openxmlformats-officedocument';

/**
 * Ids count from rId1 in the order of the arguments. A short type such as `theme` is put behind
 * OFFICE; one that starts with `http` is taken whole, which the core properties need because their
 * type lies under PACKAGE.
 */
const relations = (...targets: [type: string, target: string][]) =>
  `<Relationships xmlns="${PACKAGE}/relationships">${targets
    .map(([type, target], i) => {
      const url = type.startsWith('http') ? type : `${OFFICE}/${type}`;
      return `<Relationship Id="rId${i + 1}" Type="${url}" Target="${target}"/>`;
    })
    .join('')}</Relationships>`;

export const slideRelations = relations(['slideLayout', '../slideLayouts/slideLayout1.xml']);

/**
 * A shape tree must have these group properties even when it holds no shapes. Master and layout
 * share it.
 */
const emptyTree =
  '<p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/></p:spTree>';

/**
 * The names become element names in this order, and the schema of the colour scheme prescribes the
 * order, so entries can't be sorted or left out.
 */
const COLOURS: Record<string, string> = {
  dk1: '16161D',
  lt1: 'FFFFFF',
  dk2: '4B4B57',
  lt2: 'F4F4F7',
  accent1: '4492FD',
  accent2: 'F5CB70',
  accent3: '2D8C7D',
  accent4: 'D99FBF',
  accent5: 'BCECFD',
  accent6: 'CB5300',
  hlink: '2A5CD4',
  folHlink: '66666F',
};

/**
 * `phClr` is a placeholder: it takes the colour given by whatever refers to the style.
 */
const solid = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>';
const font =
  '<a:latin typeface="Microsoft YaHei"/><a:ea typeface="Microsoft YaHei"/><a:cs typeface=""/>';

/**
 * Each list of the format scheme needs at least three entries, hence the repeats of one plain
 * style. The master's background reference 1001 means the first of the background fills.
 */
const theme = `<a:theme xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" name="Kiv"><a:themeElements><a:clrScheme name="Kiv">${Object.entries(
  COLOURS,
)
  .map(([name, hex]) => `<a:${name}><a:srgbClr val="${hex}"/></a:${name}>`)
  .join(
    '',
  )}</a:clrScheme><a:fontScheme name="Kiv"><a:majorFont>${font}</a:majorFont><a:minorFont>${font}</a:minorFont></a:fontScheme><a:fmtScheme name="Kiv"><a:fillStyleLst>${solid.repeat(3)}</a:fillStyleLst><a:lnStyleLst>${`<a:ln w="9525">${solid}</a:ln>`.repeat(3)}</a:lnStyleLst><a:effectStyleLst>${'<a:effectStyle><a:effectLst/></a:effectStyle>'.repeat(3)}</a:effectStyleLst><a:bgFillStyleLst>${solid.repeat(3)}</a:bgFillStyleLst></a:fmtScheme></a:themeElements></a:theme>`;

/**
 * `spaces` goes unchanged into the root tags and must declare the prefixes `p`, `a` and `r`.
 * `width` and `height` are written as they come, so they must be whole numbers in the format's own
 * unit, 914400 to the inch. The title is escaped here.
 */
export function frame(
  slides: number,
  title: string,
  spaces: string,
  width: number,
  height: number,
): Record<string, string> {
  const numbers = Array.from({ length: slides }, (_, i) => i + 1);
  const parts: [path: string, type: string][] = [
    ['ppt/presentation.xml', 'presentationml.presentation.main'],
    ['ppt/slideMasters/slideMaster1.xml', 'presentationml.slideMaster'],
    ['ppt/slideLayouts/slideLayout1.xml', 'presentationml.slideLayout'],
    ['ppt/theme/theme1.xml', 'theme'],
    ...numbers.map((i): [string, string] => [`ppt/slides/slide${i}.xml`, 'presentationml.slide']),
  ];
  // Slide ids must be 256 or more, hence 255 + i. Relations 1 and 2 are the master and the theme,
  // so slide 1 gets id 256 and rId3, slide 2 gets 257 and rId4. Ids of masters and layouts start
  // at 2147483648 and must differ from each other.
  return {
    '[Content_Types].xml': `<Types xmlns="${PACKAGE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${parts
      .map(([path, type]) => `<Override PartName="/${path}" ContentType="${PART}.${type}+xml"/>`)
      .join(
        '',
      )}<Override PartName="/docProps/core.xml" ContentType="application/vnd.openxmlformats-package.core-properties+xml"/></Types>`,
    '_rels/.rels': relations(
      ['officeDocument', 'ppt/presentation.xml'],
      [`${PACKAGE}/relationships/metadata/core-properties`, 'docProps/core.xml'],
    ),
    'docProps/core.xml': `<cp:coreProperties xmlns:cp="${PACKAGE}/metadata/core-properties" xmlns:dc="http://purl.org/dc/elements/1.1/"><dc:title>${escapeXml(title)}</dc:title><dc:creator>Kiv Zidever</dc:creator></cp:coreProperties>`,
    'ppt/presentation.xml': `<p:presentation ${spaces}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="rId1"/></p:sldMasterIdLst><p:sldIdLst>${numbers
      .map((i) => `<p:sldId id="${255 + i}" r:id="rId${i + 2}"/>`)
      .join(
        '',
      )}</p:sldIdLst><p:sldSz cx="${width}" cy="${height}"/><p:notesSz cx="${height}" cy="${width}"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': relations(
      ['slideMaster', 'slideMasters/slideMaster1.xml'],
      ['theme', 'theme/theme1.xml'],
      ...numbers.map((i): [string, string] => ['slide', `slides/slide${i}.xml`]),
    ),
    'ppt/slideMasters/slideMaster1.xml': `<p:sldMaster ${spaces}><p:cSld><p:bg><p:bgRef idx="1001"><a:schemeClr val="bg1"/></p:bgRef></p:bg>${emptyTree}</p:cSld><p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="rId1"/></p:sldLayoutIdLst></p:sldMaster>`,
    'ppt/slideMasters/_rels/slideMaster1.xml.rels': relations(
      ['slideLayout', '../slideLayouts/slideLayout1.xml'],
      ['theme', '../theme/theme1.xml'],
    ),
    'ppt/slideLayouts/slideLayout1.xml': `<p:sldLayout ${spaces} type="blank"><p:cSld name="空白">${emptyTree}</p:cSld><p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sldLayout>`,
    'ppt/slideLayouts/_rels/slideLayout1.xml.rels': relations([
      'slideMaster',
      '../slideMasters/slideMaster1.xml',
    ]),
    'ppt/theme/theme1.xml': theme,
  };
}
