/*
 * Draws a score from 0 to 1 as a small pill. The grade is taken before rounding, so 0.896 reads
 * 90% but keeps the label of `high`.
 */
import { toneFill, toneText } from '#page/ui/look/tone.ts';
import { CONFIDENCE_GRADES, confidenceGrade } from './grades.ts';

/** How sure the experts are of an answer. */
export function AnswerConfidenceBadge({ score }: { score: number }) {
  // The best grade has no texture, hence the `in` check below.
  const grade = CONFIDENCE_GRADES[confidenceGrade(score)];
  return (
    <span
      title="回答的置信度"
      style={'texture' in grade ? grade.texture : undefined}
      className={`inline-flex h-5 items-center gap-1 rounded-small border px-1.5 text-caption whitespace-nowrap ${toneText[grade.hue]} ${grade.ground}`}
    >
      <span className={`size-1.5 rounded-full ${toneFill[grade.hue]}`} />
      {grade.label} {Math.round(score * 100)}%
    </span>
  );
}
