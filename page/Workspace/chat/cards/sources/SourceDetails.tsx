/*
 * Lists the facts about a source, each on condition that it is there, so a bare source shows just
 * its kind. A score appears twice, as a number and as a bar, with slightly different colour
 * scales. An address becomes a link only if `isWebAddress` accepts it and is plain text otherwise.
 */
import { hostBehind } from '#bridge/rules/link-host.ts';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { isWebAddress } from '../../links/app-link.ts';
import type { AnswerSource } from '../../stores/records.ts';
import { retrievalLabel } from './kinds.ts';

/**
 * The lower border is part of the better tone: 0.9 is good, 0.7 is warn.
 */
function textTone(similarity: number) {
  if (similarity >= 0.9) return 'good';
  return similarity >= 0.7 ? 'warn' : 'bad';
}
/**
 * Splits the lowest range of the text in two. At 0.6 the number is `bad` but the bar orange; at
 * 0.4 both are `bad`, and from 0.7 on they agree.
 */
const barTone = (similarity: number) =>
  similarity >= 0.5 && similarity < 0.7 ? 'orange' : textTone(similarity);

/** What is known of a source beyond its title. */
export function SourceDetails({ source, kind }: { source: AnswerSource; kind: string }) {
  const { retrieval_method, confidence, authority, file_path, url } = source;
  // Stays empty without an address, and then no brackets are drawn.
  const host = url && hostBehind(url, url);
  return (
    <div className="space-y-1 text-caption text-muted">
      <p className="flex flex-wrap gap-x-4">
        <span>类型: {kind}</span>
        {retrieval_method && <span>检索: {retrievalLabel(retrieval_method)}</span>}
        {confidence !== undefined && (
          <span>
            相似度:{' '}
            <span className={`tabular-nums ${toneText[textTone(confidence)]}`}>
              {(confidence * 100).toFixed(1)}%
            </span>
          </span>
        )}
      </p>
      {authority && <p>依据: {authority}</p>}
      {file_path && (
        <p className="wrap-anywhere">
          路径: <code>{file_path}</code>
        </p>
      )}
      {url && (
        <p className="wrap-anywhere">
          <Emoji>🔗</Emoji> {isWebAddress(url) ? <TextLink href={url}>{url}</TextLink> : url}
          {host && `（${host}）`}
        </p>
      )}
      {confidence !== undefined && (
        <div className="pt-1">
          <Progress label="相似度" percent={confidence * 100} tone={barTone(confidence)} />
        </div>
      )}
    </div>
  );
}
