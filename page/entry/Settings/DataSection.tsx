/*
 * Draws the part of the settings that shows the size of the local database and lets the user back
 * it up, restore it or clear the cache. The work and its state live in useLocalData; the
 * components here only show that state and call its functions. A restore can take several steps:
 * choosing a file may bring up a password form, and confirming that form carries the restore on.
 * Since one piece of work can be under way at a time, the same busy flag locks the three buttons
 * and the form's button.
 */
import type { DbStats } from '#bridge/storage.ts';
import type { FormEvent } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { getSolution } from '#page/solutions/index.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { formatBytes } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { fullestTables, tableName, type Feedback } from './local-data.ts';
import { useLocalData } from './use-local-data.ts';

function Stats({ stats }: { stats: DbStats }) {
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      <span className="mr-1.5">数据库大小：{formatBytes(stats.dbSizeBytes)}</span>
      {fullestTables(stats.tables).map(([name, rows]) => (
        <Badge key={name}>
          {tableName(name)}: {rows}
        </Badge>
      ))}
    </div>
  );
}

/**
 * Shows the outcome of a piece of work. The copy button appears only when the feedback carries a
 * password, as after a backup, and the text keeps its line breaks because whitespace-pre-line is
 * set; without it the file and password lines would run together.
 */
function Message({ tone, text, password }: Feedback) {
  return (
    <Notice tone={tone} action={password && <CopyButton text={password} label="复制密码" />}>
      <span className="whitespace-pre-line">{text}</span>
    </Notice>
  );
}

interface PasswordProps {
  value: string;
  busy: boolean;
  onChange: (value: string) => void;
  onConfirm: () => void;
}

/**
 * The value is owned by the caller, so a failed attempt leaves what was typed in place for
 * correction. It is a form so that Enter works like the button, and while the button is disabled,
 * for an empty password or running work, the browser does not submit on Enter either.
 */
function BackupPassword({ value, busy, onChange, onConfirm }: PasswordProps) {
  const submit = (event: FormEvent): void => {
    // Without this the browser would submit the form itself and reload the page, losing the state
    // of the restore.
    event.preventDefault();
    onConfirm();
  };
  return (
    <form onSubmit={submit} className="flex max-w-form gap-2">
      <div className="flex-1">
        <TextField
          label="备份密码"
          labelHidden
          type="password"
          placeholder="输入备份密码"
          autoComplete="off"
          autoFocus
          value={value}
          onChange={onChange}
        />
      </div>
      <Button type="submit" look="primary" disabled={!value || busy}>
        确认恢复
      </Button>
    </form>
  );
}

/** What this computer keeps of the user's work: how much, its backups, its cache. */
export function DataSection() {
  const data = useLocalData();
  const { stats, feedback, restore, working } = data;
  // Any work locks all the buttons, while the comparison with the name of the work marks just the
  // one that was pressed: with working at 'backup', the backup button looks busy and the other two
  // are merely disabled.
  const busy = working !== undefined;
  const solution = useSolutionStore(({ solutionId }) => solutionId && getSolution(solutionId));
  return (
    <Section title="数据管理">
      <div className="space-y-3">
        {stats === undefined && <Skeleton lines={1} />}
        {stats && <Stats stats={stats} />}
        <div className="flex flex-wrap gap-2">
          <Button busy={working === 'backup'} disabled={busy} onClick={() => void data.backUp()}>
            备份本地数据
          </Button>
          <Button
            busy={working === 'restore'}
            disabled={busy}
            onClick={() => void data.chooseBackup()}
          >
            恢复本地数据
          </Button>
          <Button busy={working === 'clear'} disabled={busy} onClick={() => void data.clearCache()}>
            清除缓存
          </Button>
        </div>
        {feedback && <Message {...feedback} />}
        {restore && <Message {...restore.feedback} />}
        {restore?.file && (
          <BackupPassword
            value={data.password}
            busy={busy}
            onChange={data.setPassword}
            onConfirm={() => void data.confirmRestore()}
          />
        )}
        <p className="text-caption text-muted">
          备份会导出加密的 .kivbackup 文件，包含对话历史、计算记录和任务数据。 系统每 7
          天会自动备份到 文档/Kiv Zidever/backups/ 目录。
        </p>
        {solution && solution.enabledTabs?.includes('brands') && (
          <Notice>
            品牌台账不在备份中。更换电脑前，请在各品牌的结算记录中「导出 CSV」另行保存。
          </Notice>
        )}
      </div>
    </Section>
  );
}
