import { md, type Scene } from '../chat/scene.ts';

export const generalScene: Scene = {
  kinds: [],
  words: [],
  answer: ({ text }) => md`收到你的问题：「${text}」。`,
};
