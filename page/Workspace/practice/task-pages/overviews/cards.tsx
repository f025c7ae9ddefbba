/*
 * Draws the small panels that TaskOverview puts into its table. The stat cards get their data as a
 * prop, while the other three read fixed lists from the samples. Only the contract templates react
 * to a click, by putting a question to the chat.
 */
import { TileButton, TileGrid } from '#page/ui/actions/TileButton.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { toneText, toneTint, type Hue } from '#page/ui/look/tone.ts';
import { toQuestion } from '#page/Workspace/shared/navigation/targets.ts';
import {
  CONTRACT_TEMPLATES,
  MACRO_SIGNAL_DEMO_CARDS,
  RESEARCH_PUBLICATION_DEMO_CHECKLIST,
  type TaskStatCard,
} from './samples.ts';

/**
 * The label doubles as the React key, so labels must differ within one set.
 */
export function TaskStatCards({ cards }: { cards: TaskStatCard[] }) {
  return (
    <StatRow>
      {cards.map(({ label, value, sub, color }) => (
        <StatTile key={label} label={label} value={value} note={sub} tone={color} />
      ))}
    </StatRow>
  );
}

/**
 * The question is built from the tile's own text: 买卖合同 asks 帮我起草一份买卖合同（货物/设备买卖）. Rewording a
 * template therefore also changes what is asked.
 */
export function ContractTemplates() {
  return (
    <TileGrid columns={3}>
      {CONTRACT_TEMPLATES.map(({ id, icon, name, desc }) => (
        <TileButton
          key={id}
          sign={icon}
          label={name}
          note={desc}
          onClick={toQuestion(`帮我起草一份${name}（${desc}）`)}
        />
      ))}
    </TileGrid>
  );
}

/**
 * Both limits belong to the better band: 70 is good, 50 is orange, 49 is bad. A股 with 65 thus has
 * an orange bar beneath a BUY in the good tone.
 */
function scoreTone(score: number): Hue {
  if (score >= 70) return 'good';
  return score >= 50 ? 'orange' : 'bad';
}

export function MacroSignals() {
  // A column is never narrower than 22% of the width, so at most four fit in a row; five would
  // need 110%.
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(max(10rem,22%),1fr))] gap-2">
      {MACRO_SIGNAL_DEMO_CARDS.map(({ name, signal, score, color }) => (
        <StatRow key={name}>
          <StatTile
            label={name}
            value={signal}
            tone={color}
            note={
              <div className="flex items-center gap-2 tabular-nums">
                <Progress label={`${name}评分`} percent={score} tone={scoreTone(score)} />
                {score}
              </div>
            }
          />
        </StatRow>
      ))}
    </div>
  );
}

/**
 * `as const` keeps each tone a literal, which lets it index the tone tables below. A new status
 * needs an entry here.
 */
const VERDICTS = {
  pass: { mark: '✓', word: '通过', tone: 'good' },
  warn: { mark: '!', word: '需复核', tone: 'orange' },
  fail: { mark: '✕', word: '未通过', tone: 'bad' },
} as const;

export function PublicationChecklist() {
  return (
    <Card flush>
      <ul className="divide-y divide-line">
        {RESEARCH_PUBLICATION_DEMO_CHECKLIST.map(({ item, status }) => {
          // The round mark is hidden from screen readers, because the word at the end of the row
          // says the same.
          const { mark, word, tone } = VERDICTS[status];
          return (
            <li key={item} className="flex h-9 items-center gap-3 px-3">
              <span
                aria-hidden
                className={`grid size-5 place-items-center rounded-full text-caption ${toneText[tone]} ${toneTint[tone]}`}
              >
                {mark}
              </span>
              <span className="flex-1">{item}</span>
              <span className={`text-caption ${toneText[tone]}`}>{word}</span>
            </li>
          );
        })}
      </ul>
    </Card>
  );
}
