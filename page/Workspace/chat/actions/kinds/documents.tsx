/*
 * Makes a document through the bridge, for two kinds of action that share their parsing, effects,
 * deed and card. They differ in their level and in the defaults bound into parse. Everything after
 * parse works on the one NewDocument, so the name in the question is the name sent to the back
 * end.
 */
import type { DocumentFormat } from '#bridge/records/documents.ts';
import { usableFileName } from '#bridge/rules/file-name.ts';
import { fileNameOf } from '#page/ui/format/index.ts';
import { documentOf } from '../results/content.ts';
import { SavedFileCard } from '../results/PlainCards.tsx';
import { succeeded, type ActionCall } from './define/call.ts';
import { kind, type Given } from './define/kind.ts';
import { quoted } from './define/quoted.ts';

const FORMATS: DocumentFormat[] = ['docx', 'xlsx', 'pptx', 'svg'];

interface Usual {
  format: DocumentFormat;
  title: string;
  opens: boolean;
}

interface NewDocument extends Usual {
  /** Without one the back end makes a name. */
  fileName: string;
  /**
   * Undefined leaves the content to perform: it is built from the output of the action before, or
   * is an empty object where there is none.
   */
  data: Record<string, unknown> | undefined;
}

/**
 * Called once for each kind with its defaults; the function it returns reads each answer.
 */
const parse =
  (usual: Usual) =>
  ({ params: { text, flag, record } }: Given): NewDocument => {
    const wanted = text('format') ?? usual.format;
    // Case doesn't matter here: "XLSX" finds xlsx.
    const format = FORMATS.find((known) => known === wanted.toLowerCase());
    if (!format) throw new Error(`不支持的格式: ${wanted}`);
    // An empty title is still a title: it hides fileName and the default, and leaves the file name
    // empty.
    const name = text('title') ?? text('fileName') ?? usual.title;
    const ending = `.${format}`;
    // With xlsx, "report.xlsx" gives the title "report", while "report.docx" stays whole.
    const title = name.endsWith(ending) ? name.slice(0, -ending.length) : name;
    return {
      format,
      title,
      fileName: name && usableFileName(name, format),
      data: record('data'),
      opens: flag('auto_open') ?? flag('autoOpen') ?? usual.opens,
    };
  };

/** Always into the exports folder. The back end numbers a name that is taken. */
const perform = (
  { format, title, fileName, data, opens }: NewDocument,
  { bridge, input }: ActionCall,
) =>
  succeeded(
    bridge.localApp.docgen({
      format,
      fileName,
      data: data ?? (input === undefined ? {} : documentOf(input, format, title)),
      autoOpen: opens,
    }),
  );

/**
 * An empty file name is shown as 自动命名 with the format's ending, since the real name isn't known
 * yet.
 */
const effects = ({ format, fileName, opens }: NewDocument) => [
  {
    kind: 'write' as const,
    object: `「${quoted(fileName) || `自动命名.${format}`}」到导出文件夹`,
    opens,
    file: fileName,
  },
];

type Saved = Awaited<ReturnType<typeof perform>>;
/**
 * The next action is told the file's name, not its folder or content.
 */
const lines = ({ filePath }: Saved) => [`已保存：${fileNameOf(filePath)}`];
const card = ({ filePath, warnings }: Saved) => (
  <SavedFileCard path={filePath} warnings={warnings} />
);

export const docgen = kind({
  level: 1,
  icon: '📄',
  name: '生成文档',
  parse: parse({ format: 'xlsx', title: '导出文档', opens: true }),
  effects,
  perform,
  lines,
  card,
});

export const file_write = kind({
  level: 3,
  icon: '💾',
  name: '写入文件',
  parse: parse({ format: 'docx', title: '输出文件', opens: false }),
  effects,
  perform,
  lines,
  card,
});
