/*
 * Draws a folding guide with the solution's numbered steps, its slash commands and a hint about
 * task pages, the last two only where the solution has them. Whether it is open is kept in the
 * browser's local storage under a key for each solution, so that the choice outlasts a reload.
 * Storage that throws is tolerated when reading and when writing.
 */
import { BookOpen, Keyboard, Lightbulb } from 'lucide-react';
import { useState } from 'react';
import { commandText } from '#page/solutions/lookups/command-text.ts';
import type { SlashCommand, SolutionDefinition } from '#page/solutions/records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { definitionOf } from '../../task-pages/definitions/index.ts';
import { DEFAULT_QUICK_START_STEPS } from './steps.ts';

function useOpenState(solutionId: string) {
  const key = `kiv-help-guide-open-${solutionId}`;
  // As a function, the initial value is read from storage on the first render only.
  const [open, setOpen] = useState(() => {
    try {
      // Only the stored word 'false' closes the guide. A missing key reads as null, so a user who
      // has never touched it finds it open.
      return localStorage.getItem(key) !== 'false';
    } catch {
      return true;
    }
  });
  function onToggle() {
    // Setting the state doesn't change `open` within this call, so the value stored below is the
    // same as the one set here.
    setOpen(!open);
    try {
      localStorage.setItem(key, String(!open));
    } catch {
      // Then the choice lasts only while the guide is shown.
    }
  }
  // The result is spread onto Disclosure as it is, so these names have to match its props.
  return { open, onToggle };
}

/**
 * One enabled tab with a definition is enough; a solution that lists no tabs has none.
 */
const hasTaskPages = ({ enabledTabs = [] }: SolutionDefinition): boolean =>
  enabledTabs.some((tab) => definitionOf(tab, false));

export function QuickStartGuide({ solution }: { solution: SolutionDefinition }) {
  // The default steps stand in only when quickStart is undefined; an empty list stays empty and is
  // counted as 0 steps.
  const { quickStart: steps = DEFAULT_QUICK_START_STEPS } = solution;
  const openState = useOpenState(solution.id);
  return (
    <Card flush>
      <Disclosure
        title={<span className="font-strong">快速入门指南</span>}
        mark={<BookOpen aria-hidden className="text-muted" />}
        aside={<Badge>{steps.length} 个步骤</Badge>}
        {...openState}
      >
        <div className="space-y-4">
          <ol className="grid grid-cols-[repeat(auto-fill,minmax(max(min(18rem,100%),40%),1fr))] gap-4">
            {steps.map(({ icon, title, desc }, index) => (
              <li key={title} className="flex gap-3">
                <Emoji>{icon}</Emoji>
                <div className="min-w-0">
                  <p>
                    <span className="mr-2 text-caption text-faint">步骤 {index + 1}</span>
                    {title}
                  </p>
                  <p className="mt-0.5 text-caption text-muted">{desc}</p>
                </div>
              </li>
            ))}
          </ol>
          {solution.slashCommands.length > 0 && <Commands commands={solution.slashCommands} />}
          {hasTaskPages(solution) && (
            <p className="flex items-center gap-3 text-caption text-muted">
              <Lightbulb aria-hidden />
              每个 tab 的「我要...」区域列出了该模块最常用的操作，点击即可发起 AI 分析。
            </p>
          )}
        </div>
      </Disclosure>
    </Card>
  );
}

/**
 * The caller leaves this out when there are no commands. The command's text is also its key, so it
 * must be unique within a solution.
 */
function Commands({ commands }: { commands: SlashCommand[] }) {
  return (
    <div>
      <p className="flex items-center gap-3 text-caption text-muted">
        <Keyboard aria-hidden />
        快捷命令（在 Chat 输入框中输入）
      </p>
      <div className="mt-2 flex flex-wrap gap-2 pl-7">
        {commands.map((command) => (
          <Badge key={commandText(command)}>
            <span className="font-mono font-strong text-fg">{commandText(command)}</span>
            {command.label}
          </Badge>
        ))}
      </div>
    </div>
  );
}
