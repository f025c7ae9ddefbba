import type { AgentDescriptor } from '#page/service/agents.ts';
import { Avatar } from '#page/ui/data/Avatar.tsx';

const SHOWN = 3;

/** The solution's agents as people: name and profile. */
export function StaffList({ agents }: { agents: AgentDescriptor[] }) {
  const people = new Map(
    agents.filter((agent) => agent.personaName).map((agent) => [agent.id, agent]),
  );
  if (people.size === 0) return null;
  return (
    <section aria-label="AI 员工团队" className="px-3 py-2">
      <h2 className="mb-1 text-caption text-muted">AI 员工团队</h2>
      <ul>
        {[...people.values()].slice(0, SHOWN).map(({ id, personaName = '', personaBio }) => (
          <li key={id} className="flex h-7 items-center gap-2" title={personaBio}>
            <Avatar name={personaName} size="small" />
            <span className="shrink-0">{personaName}</span>
            <span className="truncate text-caption leading-5 text-muted">{personaBio}</span>
          </li>
        ))}
      </ul>
    </section>
  );
}
