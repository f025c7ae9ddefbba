import type { ZideverBridge } from '#bridge/index.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { list, optional, record, text, type Infer } from '#page/service/requests/schema.ts';
import type { ChatAttachment } from './records.ts';

/** What is stored of a file that wasn't sent: its name, and the back end's note of its place if it has one. */
export const keptFiles = list(record({ name: text, note: optional(text) }));
type KeptFile = Infer<typeof keptFiles>[number];

/** The files of a question, and the names of those that went missing since the last start. */
export interface Files {
  attachments: ChatAttachment[];
  missing: string[];
}

const notes = new WeakMap<File, string | null>();
let count = 0;

/** The back end sees files only while they lie in the open. */
async function showing<Answer>(
  files: object,
  question: (bridge: ZideverBridge, at: number) => Promise<Answer>,
): Promise<Answer | undefined> {
  count += 1;
  const at = count;
  const shown = (globalThis.zideverFiles ??= {});
  shown[at] = files;
  const answer = await askBackEnd((bridge) => question(bridge, at));
  delete shown[at];
  return answer;
}

/** Has the places of these files noted, each once. */
export async function noteFiles(attachments: ChatAttachment[]): Promise<void> {
  const files = attachments.map(({ file }) => file).filter((file) => !notes.has(file));
  if (files.length === 0) return;
  const given = await showing(files, (bridge, at) => bridge.attachments.note(at));
  for (const [at, file] of files.entries()) notes.set(file, given?.[at] ?? null);
}

export const toKeep = ({ attachments, missing }: Files): KeptFile[] => [
  ...missing.map((name) => ({ name })),
  ...attachments.map(({ file, name }) => {
    const note = notes.get(file);
    return { name, ...(note && { note }) };
  }),
];

/** Brings back what still lies where it was, unchanged. */
export async function findFiles(kept: KeptFile[]): Promise<Files> {
  const noted = kept.flatMap(({ note }) => note ?? []);
  const field = Object.assign(document.createElement('input'), { type: 'file', multiple: true });
  const found =
    noted.length > 0
      ? await showing(field, (bridge, at) => bridge.attachments.find(at, noted))
      : [];
  const files = [...(field.files ?? [])];
  const attachments: ChatAttachment[] = [];
  const missing: string[] = [];
  for (const { name, note } of kept) {
    const file = note && found?.[noted.indexOf(note)] ? files.shift() : undefined;
    if (note && file) {
      notes.set(file, note);
      attachments.push({ file, name, type: file.type });
    } else missing.push(name);
  }
  return { attachments, missing };
}
