import { commandText } from '#page/solutions/lookups/command-text.ts';
import type { SlashCommand, SolutionDefinition } from '#page/solutions/records.ts';

export const DOCTOR_COMMAND: SlashCommand = {
  cmd: '/doctor',
  label: '运行诊断',
  icon: '🩺',
  description: '检查 Agent 连接、知识库、MCP 等健康状态',
};

const STAFF = ['admin', 'kiv_staff'];

/** What a slash can call: the solution's commands, after the one for those who look after the service. */
export const commandsFor = (
  { slashCommands = [] }: Partial<SolutionDefinition>,
  role: string | undefined,
): SlashCommand[] =>
  STAFF.includes(role ?? '') ? [DOCTOR_COMMAND, ...slashCommands] : slashCommands;

export const matchingCommands = (commands: SlashCommand[], query: string): SlashCommand[] =>
  commands.filter(
    (command) => commandText(command).includes(query) || command.label.includes(query),
  );
