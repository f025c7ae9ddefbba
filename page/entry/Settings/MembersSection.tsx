/*
 * Shows the users of one solution, with their role and a mark for administrators. The query's
 * result has separate meanings that the section keeps apart: undefined while there is no answer,
 * null when the asker does not administer the solution, and a list, possibly empty, otherwise. The
 * link to the admin pages appears only with a list.
 */
import { API_BASE } from '#page/service/client.ts';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { getSolution } from '#page/solutions/index.ts';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { solutionUsersQuery, type SolutionUser } from './solution-users.ts';

/**
 * The email can be empty, in which case the user's id stands in for it so that the row is never
 * nameless.
 */
function Member({ user }: { user: SolutionUser }) {
  return (
    <li className="flex min-h-9 items-center gap-2 px-4 py-1.5">
      <span className="truncate">{user.email || user.user_id}</span>
      {user.is_admin && <Badge>管理员</Badge>}
      <span className="ml-auto truncate text-caption text-muted">{user.solution_role}</span>
    </li>
  );
}

/** Who else works in this solution; only its administrators see it. */
export function MembersSection({ solutionId }: { solutionId: string }) {
  // Keep the null and undefined cases distinct when changing the query: a strict comparison with
  // null picks the message about missing rights, so an undefined result while loading must not be
  // turned into null.
  const { data: users, error, isPending } = useQuery(solutionUsersQuery(solutionId));
  return (
    <Section
      title="方案用户管理"
      aside={
        users && (
          <TextLink alone href={`${API_BASE}/admin/solutions`}>
            在管理后台管理 →
          </TextLink>
        )
      }
    >
      <div className="space-y-2">
        <p className="text-muted">当前方案：{getSolution(solutionId)?.name ?? solutionId}</p>
        {isPending && <p role="status">加载中...</p>}
        {error && <Notice tone="bad">{failureText(error)}</Notice>}
        {users === null && <p>您不是此方案的管理员，无法查看用户列表。</p>}
        {users?.length === 0 && <p>暂无用户。可在管理后台添加。</p>}
        {users && users.length > 0 && (
          <Card flush>
            <ul className="divide-y divide-line">
              {users.map((user) => (
                <Member key={user.user_id} user={user} />
              ))}
            </ul>
          </Card>
        )}
      </div>
    </Section>
  );
}
