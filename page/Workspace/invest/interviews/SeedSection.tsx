/*
 * Edits the seed from which a graph is built, and starts the two steps of finding sources and
 * building. The form values live in the state passed in, so a clicked source or an expanded node
 * can change them from outside. Presets write their fields in one go, while the inputs are bound
 * one by one through field(name). The card at the bottom shows lastSeed, which is kept apart from
 * what is being typed.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Chip } from '#page/ui/actions/Chips.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { formatDateTime } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { INTERVIEW_SEED_PRESETS, INTERVIEW_SEED_TYPES } from './seeds.ts';
import type { InterviewGraph } from './use-interview-graph.ts';

/**
 * Select values are strings. generateGraph turns the chosen one into a number, so "2" is sent as a
 * max_depth of 2.
 */
const DEPTHS = ['1', '2', '3'].map((value) => ({ value, label: `${value} 层` }));

export function SeedSection({ state }: { state: InterviewGraph }) {
  const { form, discovering, generating, lastSeed } = state;
  // If seed_type is not among the known types, it is added to the options with the raw value as
  // its label, so that the select has an entry for the current value.
  const { values, setValues, field } = form;
  // A discovered source may suggest a type of its own.
  const types = INTERVIEW_SEED_TYPES.some(({ value }) => value === values.seed_type)
    ? INTERVIEW_SEED_TYPES
    : [...INTERVIEW_SEED_TYPES, { value: values.seed_type, label: values.seed_type }];

  // A preset is spread over the current values, so fields that it does not name stay as they are.
  // Its chip counts as pressed by seed_value alone, even after another field was edited. Building
  // needs a seed_value that is not blank; discovery does not, as it sends just the industry, the
  // scope and a limit.
  return (
    <Section title="输入线索">
      <div className="space-y-3">
        <div role="group" aria-label="预设线索" className="flex flex-wrap gap-1.5">
          {INTERVIEW_SEED_PRESETS.map(({ label, seed }) => (
            <Chip
              key={label}
              pressed={seed.seed_value === values.seed_value}
              onClick={() => setValues({ ...values, ...seed })}
            >
              {label}
            </Chip>
          ))}
        </div>
        <div className="grid grid-cols-2 gap-3">
          <SelectField label="种子类型" options={types} {...field('seed_type')} />
          <SelectField label="展开深度" options={DEPTHS} {...field('depth')} />
        </div>
        <TextArea label="访谈/人物/公司/主题" {...field('seed_value')} />
        <div className="grid grid-cols-2 gap-3">
          <TextField label="行业" {...field('industry')} />
          <TextField label="范围/市场" placeholder="global / A股 / 美股" {...field('scope')} />
        </div>
        <TextField
          label="来源链接（可选）"
          placeholder="YouTube / 博客 / 播客链接"
          {...field('source_url')}
        />
        <div className="grid grid-cols-2 gap-3">
          <Button busy={discovering} onClick={state.discoverSources}>
            {discovering ? '发现信源中' : '1. 自动发现信源'}
          </Button>
          <Button
            look="primary"
            busy={generating}
            disabled={!values.seed_value.trim()}
            onClick={state.buildGraph}
          >
            {generating ? '构建图谱中' : '2. 构建访谈图谱'}
          </Button>
        </div>
        {lastSeed && (
          <Card>
            <h3 className="text-caption text-muted">最近生成</h3>
            <p className="wrap-anywhere">{lastSeed.seed_value}</p>
            <p className="text-caption wrap-anywhere text-faint">
              {lastSeed.industry} · {lastSeed.scope} · {formatDateTime(lastSeed.generated_at)}
            </p>
          </Card>
        )}
      </div>
    </Section>
  );
}
