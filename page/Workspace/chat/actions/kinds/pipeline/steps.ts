import { usableFileName } from '#bridge/rules/file-name.ts';
import { API_BASE } from '#page/service/address.ts';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { paramsOf, required, type Params } from '../define/params.ts';

// What the steps of an answer's pipeline may say. The back end gets exactly this, and nothing that it would read in
// another way. Files go to an expert of our own service, and nowhere else.

const FORMATS = ['xlsx', 'docx', 'pptx', 'json', 'csv'];

const kindAt = (address: string): string => address.split('/').at(-1)!;

/** The expert whom an answer names. One of another service is passed over: then the one who answered gets the files. */
export function expertOf({ text }: Params): string | undefined {
  const given = text('agentBaseUrl') ?? text('agent_base_url') ?? '';
  if (!URL.canParse(given, API_BASE)) return undefined;
  const address = new URL(given, API_BASE).href.replace(/\/$/, '');
  const kind = kindAt(address);
  const isOurs = address === `${API_BASE}/api/${kind}` && agentField(kind) !== kind;
  return isOurs ? address : undefined;
}

/** As the question calls him. */
export const expertAt = (address: string | undefined): string =>
  address ? `${agentField(kindAt(address))}专家` : '当前专家';

const askParams = (params: Params) => ({
  agentBaseUrl: expertOf(params),
  prompt: params.text('prompt'),
  outputFormat: params.text('outputFormat'),
  concurrency: params.number('concurrency'),
});

const PARAMS = {
  read: ({ texts, number }: Params) => ({
    files: texts('files') ?? [],
    maxChars: number('maxChars'),
  }),
  read_dir: ({ text, texts, number }: Params) => ({
    dirPath: text('dirPath') || undefined,
    fileTypes: texts('fileTypes'),
    maxFiles: number('maxFiles'),
    maxChars: number('maxChars'),
    /** Those that the question has named. */
    files: undefined as string[] | undefined,
  }),
  ai_process: askParams,
  ai_each: askParams,
  transform: ({ all, text }: Params) => ({
    operation: text('operation'),
    field: text('field'),
    value: all['value'],
  }),
  generate({ text, texts, flag }: Params) {
    const wanted = text('format') || 'xlsx';
    const format = required(
      FORMATS.find((known) => known === wanted.toLowerCase()),
      `不支持的输出格式: ${wanted}`,
    );
    const fileName = text('fileName');
    return {
      format,
      title: text('title'),
      fileName: fileName ? usableFileName(fileName, format) : undefined,
      /** Else it goes to the exports. */
      outputDir: text('outputDir') || undefined,
      theme: text('theme'),
      listFailed: flag('listFailed'),
      required: texts('required'),
    };
  },
  open: () => ({}),
};

type Readers = typeof PARAMS;
type StepOf<Table extends Record<string, (params: Params) => unknown>, Key extends string> = {
  [Type in keyof Table]: Record<Key, Type> & { params: ReturnType<Table[Type]> };
}[keyof Table];

export type Step = StepOf<Readers, 'type'> & {
  label: string;
  /** The user has picked its files or its folder. */
  isChosen?: true;
};

const typed = <Read>(table: Record<string, Read>, type: string | undefined, member: string): Read =>
  required(lookUp(table, required(type, `管道步骤缺少 ${member}`)), `未知的步骤类型: ${type}`);

export const stepsOf = (given: object[]): Step[] =>
  given.map((step) => {
    const { text, record } = paramsOf({ ...step });
    const type = text('type');
    const read = typed<(params: Params) => unknown>(PARAMS, type, 'type');
    return { type, label: text('label') ?? type, params: read(paramsOf(record('params'))) } as Step;
  });

/** The places that hold for the steps that name none. */
interface Files {
  inputFiles: string[];
  outputPath: string | undefined;
  outputFormat: string | undefined;
}

const FILE_PARAMS = {
  read: ({ texts, number }: Params, { inputFiles }: Files) => ({
    files: texts('files') ?? inputFiles,
    maxChars: number('maxChars'),
  }),
  filter: ({ text, number }: Params) => ({
    type: text('type'),
    value: text('value'),
    minBytes: number('minBytes'),
  }),
  transform: ({ text }: Params) => ({ operation: text('operation') }),
  merge: () => ({}),
  write({ text }: Params, { outputPath, outputFormat }: Files) {
    const format = text('format') || outputFormat || 'json';
    if (format !== 'json') throw new Error(`不支持的输出格式: ${format}（仅支持 json）`);
    const path = required(text('outputPath') || outputPath, '未指定输出路径');
    return { outputPath: path.replace(/[^/\\]*$/, (name) => usableFileName(name, format)), format };
  },
};

type FileReaders = typeof FILE_PARAMS;
export type FileStep = {
  [Action in keyof FileReaders]: { action: Action; params: ReturnType<FileReaders[Action]> };
}[keyof FileReaders];

/** Steps that only reshape files, and ask nobody. */
export const fileStepsOf = (given: object[], files: Files): FileStep[] =>
  given.map((step) => {
    const { text, record } = paramsOf({ ...step });
    const action = text('action');
    const read = typed<(params: Params, files: Files) => unknown>(FILE_PARAMS, action, 'action');
    return { action, params: read(paramsOf(record('params')), files) } as FileStep;
  });
