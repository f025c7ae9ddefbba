/*
 * Sums up a source in one line and puts the rest into a disclosure. Kind and reliability are
 * worked out from the source's own fields, and the label of the kind is passed on so that line and
 * details agree.
 */
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import type { AnswerSource } from '../../stores/records.ts';
import { classifySource, reliabilityOf } from './kinds.ts';
import { SourceDetails } from './SourceDetails.tsx';

/** One source: a line that opens its details. */
export function SourceCard({ source }: { source: AnswerSource }) {
  // The label also serves as the title of a source that has neither title nor ref.
  const { sign, label, colour } = classifySource(source);
  const reliability = reliabilityOf(source);
  // `confidence` is compared with undefined below, so a score of 0 still shows as 0%. The line
  // rounds to whole percent and the details keep one decimal: 0.875 is 88% here and 87.5% there.
  const { title, authority, ref, confidence, expired } = source;
  return (
    <div className="border-t border-line">
      <div className="-mx-3">
        <Disclosure
          title={title ?? ref ?? label}
          note={
            authority ? (
              <>
                <Emoji>📜</Emoji> {authority}
              </>
            ) : (
              ref
            )
          }
          mark={
            <span
              title={label}
              className="border-l-2 pl-1.5 leading-4"
              style={{ borderColor: colour }}
            >
              <Emoji>{sign}</Emoji>
            </span>
          }
          aside={
            <>
              {expired && <Badge tone="bad">已过期</Badge>}
              <Badge tone={reliability.hue}>{reliability.label}</Badge>
              {confidence !== undefined && (
                <span className="w-9 text-right text-caption text-muted tabular-nums">
                  {(confidence * 100).toFixed(0)}%
                </span>
              )}
            </>
          }
        >
          <SourceDetails source={source} kind={label} />
        </Disclosure>
      </div>
    </div>
  );
}
