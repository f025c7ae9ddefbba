import { Monitor } from 'lucide-react';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatDateTime } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import type { HubZidever } from '../dispatch-api.ts';

const FRESH_HEARTBEAT_S = 60;

/** The name comes to the hub in a header, and not every hub reads 王 from its bytes; an older desktop sends %E7%8E%8B. */
function readable(name: string): string {
  const escaped = name.replaceAll(
    /[\u0080-\u00ff]/g,
    (byte) => `%${byte.charCodeAt(0).toString(16)}`,
  );
  try {
    return decodeURIComponent(escaped);
  } catch {
    return name;
  }
}

export function DeviceCard({ device }: { device: HubZidever }) {
  const { last_pong_age_s: age, agents } = device;
  const name = readable(device.device_name);
  const fresh = age !== undefined && age < FRESH_HEARTBEAT_S;
  return (
    <Card>
      <div className="space-y-2 text-caption text-muted">
        <div className="flex items-center gap-2">
          <Monitor aria-hidden />
          <h3 title={name} className="min-w-0 flex-1 truncate text-body text-fg">
            {name || '—'}
          </h3>
          <Status tone={fresh ? 'good' : 'warn'}>{fresh ? '正常' : '心跳延迟'}</Status>
        </div>
        <p className="flex gap-4 tabular-nums">
          <span>负载: {device.active_load}</span>
          <span>心跳: {age === undefined ? '—' : `${Math.round(age)}s ago`}</span>
        </p>
        <p className="flex flex-wrap gap-1">
          {agents.length === 0
            ? '支持全部 Agent'
            : [...new Set(agents)].map((kind) => <Badge key={kind}>{agentField(kind)}</Badge>)}
        </p>
        <p className="text-faint">连接于 {formatDateTime(device.connected_at)}</p>
      </div>
    </Card>
  );
}
