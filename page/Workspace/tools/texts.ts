/*
 * Holds the fixed texts of the tools in simplified and traditional characters, and picks the set
 * by the current solution.
 */
import { useSolutionStore } from '#page/session/solution-store.ts';
import { isTraditional } from '../shared/traditional.ts';

const simplified = {
  run: '计算',
  running: '计算中...',
  missing: '请填写',
  upload: '文件请在「AI 对话」里作为附件发给专家',
  choose: '选择文件',
  kinds: '选好的文件会带到「AI 对话」，由专家处理。支持 ',
  handOver: '请处理附件：',
  copyAll: '复制全部',
  result: '计算结果',
  nothing: '没有可以显示的结果',
  outdated: '填写的内容已经改动，以下仍是改动前的结果',
  without: '计算时没有填写：',
  local: '📱 本地计算',
  remote: '☁️ 云端计算',
  reserve: '结果仅供参考，具体以实际为准',
};

/**
 * The type demands the same keys as above, so a text added to one set must be added to the other.
 */
const traditional: typeof simplified = {
  run: '計算',
  running: '計算中...',
  missing: '請填寫',
  upload: '檔案請在「AI 對話」以附件傳送給專家',
  choose: '選擇檔案',
  kinds: '選好的檔案會帶到「AI 對話」，由專家處理。支援 ',
  handOver: '請處理附件：',
  copyAll: '複製全部',
  result: '計算結果',
  nothing: '沒有可以顯示的結果',
  outdated: '填寫的內容已經改動，以下仍是改動前的結果',
  without: '計算時沒有填寫：',
  local: '📱 本地計算',
  remote: '☁️ 雲端計算',
  reserve: '結果僅供參考，具體以實際為準',
};

/**
 * The selector gives a boolean, so a component renders anew only when the script changes, not with
 * each solution.
 */
export const useToolTexts = (): typeof simplified =>
  useSolutionStore(({ solutionId }) => isTraditional(solutionId)) ? traditional : simplified;
