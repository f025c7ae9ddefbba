import { prose, type Scene } from '../chat/scene.ts';
import { roleOf } from './roles.ts';

const brief = (text: string) => {
  const line = text.replace(/\s+/g, ' ').trim();
  return line.length > 60 ? `${line.slice(0, 60)}…` : line;
};

/** For what no other scene knows: takes the question up and says what it depends on. */
export const generalScene: Scene = {
  kinds: [],
  words: '',
  answer({ kind, text, own = text }) {
    const { facts, steps } = roleOf(kind);
    return prose`关于「${brief(own)}」，先给一个处理思路。结论取决于三件事：

${facts.map((fact) => `- ${fact}`).join('\n')}

**建议按这个顺序做**

${steps.map((step, i) => `${i + 1}. ${step}`).join('\n')}

把上面三项里你已经知道的发给我，我再给出具体的结论和数字。`;
  },
  confidence: 0.58,
};
