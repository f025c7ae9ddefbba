import type { ZideverBridge } from '#bridge/index.ts';
import { chooseFolder } from '../define/call.ts';
import { required } from '../define/params.ts';
import { asksAgent, type Pipeline } from './parse.ts';
import type { Step } from './steps.ts';

const FOLDER_TITLE = '选择要处理的文件目录';
const READABLE = [
  { name: '表格与文档', extensions: ['xlsx', 'xls', 'csv', 'docx', 'doc', 'pdf', 'txt', 'md'] },
];
const NO_FILES = '用户取消文件选择';

/** A step with what it lacks: the user chooses it, for a template file by file, else as a folder. */
async function filledIn(step: Step, bridge: ZideverBridge, choosesFiles: boolean): Promise<Step> {
  if (step.type === 'read_dir' && !step.params.dirPath) {
    const dirPath = await chooseFolder(bridge, FOLDER_TITLE);
    return { ...step, params: { ...step.params, dirPath }, isChosen: true };
  }
  if (step.type !== 'read' || step.params.files.length > 0) return step;
  if (choosesFiles) {
    const files = await bridge.openFile({ title: '选择要处理的文件', filters: READABLE });
    if (files.length === 0) throw new Error(NO_FILES);
    return { ...step, params: { ...step.params, files }, isChosen: true };
  }
  const dirPath = required(await bridge.fileIntel.selectDir('选择包含文件的目录'), NO_FILES);
  const { maxChars } = step.params;
  const params = { dirPath, maxChars, fileTypes: undefined, maxFiles: undefined, files: undefined };
  return { type: 'read_dir', label: step.label, params, isChosen: true };
}

/** Of a folder that goes to the agent, the question names each file, and no other is read. */
export async function settle(pipeline: Pipeline, bridge: ZideverBridge): Promise<Pipeline> {
  if (pipeline.form === 'files') return pipeline;
  const steps: Step[] = [];
  for (const given of pipeline.steps) {
    const step = await filledIn(given, bridge, pipeline.form === 'template');
    if (step.type === 'read_dir' && step.params.dirPath && asksAgent(pipeline)) {
      const { dirPath, fileTypes, maxFiles } = step.params;
      const files = await bridge.dataPipeline.folderFiles({ dirPath, fileTypes, maxFiles });
      steps.push({ ...step, params: { ...step.params, files } });
    } else steps.push(step);
  }
  return { ...pipeline, steps };
}
