/*
 * Answers thanks in the user's own words with a short reply, and anything else with an
 * introduction made from the role's name and offer.
 */
import type { Scene } from '#local-service/chat/scene.ts';
import { roleOf } from '../roles.ts';

export const greeting: Scene = {
  kinds: [],
  words: '你好 您好 在吗 谢谢 早上好 hello 能帮我干 能帮我做什么 能做什么 会做什么 你会什么 怎么用',
  answer: ({ kind, text, own = text }) =>
    own.includes('谢谢')
      ? '不客气。后面还有问题，接着问就行。'
      : `你好，我是${roleOf(kind).name}。${roleOf(kind).offer}，直接把情况告诉我就行。`,
};
