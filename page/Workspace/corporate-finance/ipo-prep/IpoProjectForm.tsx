/*
 * Creates an IPO project from a target board, the project and company names and the optional
 * advisers. The mutation checks the two names before calling createIpoProject; on success forget
 * runs and the new project goes to onCreated, which decides where the user lands. Errors of either
 * origin appear in the notice below the fields.
 */
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import { createIpoProject, ipoProjectsQuery, type IpoProject } from './api.ts';
import { IPO_TARGET_BOARDS } from './labels.ts';

/**
 * Built from the label table, so the chips keep its order and send its keys.
 */
const BOARD_OPTIONS = Object.entries(IPO_TARGET_BOARDS).map(([value, label]) => ({ value, label }));

interface Props {
  onCreated: (project: IpoProject) => void;
  onBack: () => void;
}

export function IpoProjectForm({ onCreated, onBack }: Props) {
  // The board starts with a choice made, while the text fields start empty. Field names are those
  // of the request, since the values are sent without reshaping.
  const { values, field, forget } = useKeptForm('ipo/new', {
    name: '',
    company_name: '',
    target_board: 'star_market',
    sponsor: '',
    auditor: '',
    lawyer: '',
    industry: '',
  });
  const create = useKeptMutation('ipo/new', {
    mutationFn: () => {
      // A name of nothing but spaces counts as empty. Throwing here, inside the mutation, puts the
      // message into create.error and stops before any request is sent.
      if (!values.name.trim() || !values.company_name.trim())
        throw new Error('项目名称和公司名称为必填');
      // Optional fields left empty go out as empty strings, not as null.
      return createIpoProject(values);
    },
    onSuccess: (project) => {
      // Reached after success alone; a failure leaves the entries in place.
      forget();
      onCreated(project);
    },
    reloads: [ipoProjectsQuery.queryKey],
    showsError: true,
  });
  return (
    <Panel width="form">
      <PageHeader title="新建 IPO 项目" back={{ label: '← 项目列表', onClick: onBack }} />
      <Form action="创建项目" busy={create.isPending} onSubmit={() => create.mutate()}>
        <div>
          <p className="mb-1 text-caption text-muted">
            目标板块<span className="text-bad"> *</span>
          </p>
          <Chips label="目标板块" options={BOARD_OPTIONS} {...field('target_board')} />
        </div>
        <FieldGrid>
          <TextField
            label="项目名称"
            required
            autoFocus
            placeholder="例：XX科技 IPO 辅导项目"
            {...field('name')}
          />
          <TextField
            label="拟上市公司名称"
            required
            placeholder="完整公司名称"
            {...field('company_name')}
          />
          <TextField label="所属行业" placeholder="例：半导体/医疗器械" {...field('industry')} />
          <TextField label="保荐机构" placeholder="例：岚峰证券" {...field('sponsor')} />
          <TextField label="审计机构" placeholder="例：明衡会计师事务所" {...field('auditor')} />
          <TextField label="律师事务所" placeholder="例：砚山律师事务所" {...field('lawyer')} />
        </FieldGrid>
        <FailureNotice error={create.error} />
      </Form>
    </Panel>
  );
}
