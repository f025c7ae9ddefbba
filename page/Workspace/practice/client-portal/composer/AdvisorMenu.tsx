/*
 * Offers a fixed set of AI advisors as a group of buttons and reports the id of the one pressed.
 * It keeps no state and starts no request itself; the composer passes in both the disabled flag
 * and the handler.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';

/**
 * The id is what reaches the service, while name and icon are for display. Pressing the legal
 * advisor calls onChoose('legal'), which useComposer hands to invokeAI as the advisor. Ids also
 * serve as React keys, so they must stay unique.
 */
const AI_ADVISORS = [
  { id: 'finance', name: '财务顾问', icon: '💰' },
  { id: 'legal', name: '法律顾问', icon: '⚖️' },
  { id: 'hr', name: 'HR 顾问', icon: '👥' },
  { id: 'cost', name: '造价顾问', icon: '🏗️' },
  { id: 'sales', name: '销售顾问', icon: '📈' },
  { id: 'cs', name: '客服顾问', icon: '🎧' },
  { id: 'invest', name: '投资顾问', icon: '📊' },
  { id: 'pulmonary', name: '呼吸科顾问', icon: '🫁' },
  { id: 'education', name: '教育顾问', icon: '🎓' },
  { id: 'insurance_cs', name: '保险顾问', icon: '🛡️' },
];

interface AdvisorMenuProps {
  disabled: boolean;
  onChoose: (advisor: string) => void;
}

export function AdvisorMenu({ disabled, onChoose }: AdvisorMenuProps) {
  return (
    <Card flush>
      <div role="group" aria-label="AI 顾问" className="flex flex-wrap p-1">
        {AI_ADVISORS.map(({ id, name, icon }) => (
          <Button
            key={id}
            look="quiet"
            aria-label={name}
            disabled={disabled}
            onClick={() => onChoose(id)}
          >
            <Emoji>{icon}</Emoji>
            {name}
          </Button>
        ))}
      </div>
    </Card>
  );
}
