import { useEffect, useState } from 'react';
import { Button } from '../actions/Button.tsx';
import { Card } from '../layout/Card.tsx';
import { Section } from '../layout/Section.tsx';
import { Markdown } from '../markdown/index.tsx';
import { sample } from './sample.ts';

/** 500 chunks a second, the fastest that an answer comes in. */
const CHUNKS_PER_TICK = 5;
const TICK_MS = 10;

export function Texts() {
  const [length, setLength] = useState(sample.length);
  const writing = length < sample.length;

  useEffect(() => {
    if (!writing) return undefined;
    const timer = setInterval(() => {
      for (let chunk = 0; chunk < CHUNKS_PER_TICK; chunk += 1) setLength((now) => now + 2);
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [writing]);

  return (
    <Section
      title="回答"
      aside={
        <Button size="small" look="quiet" disabled={writing} onClick={() => setLength(0)}>
          重新书写
        </Button>
      }
    >
      <div className="max-w-reading">
        <Card>
          <Markdown text={sample.slice(0, length)} streaming={writing} />
        </Card>
      </div>
    </Section>
  );
}
