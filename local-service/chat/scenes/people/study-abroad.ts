/*
 * Gives a fixed timetable for applying to a taught master's course in the UK, with a study plan
 * for the language test and the items of a budget. Nothing is read from the question; the closing
 * line asks for the student's details instead. The scene also carries a workflow suggestion, whose
 * steps lead from the student's profile to a school list and a timetable.
 */
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const studyAbroad: Scene = {
  kinds: ['education'],
  words: '留学 雅思 托福 签证 选校 文书 硕士 本科申请 ielts toefl gpa 英国 美国 澳洲',
  answer: () => prose`
以明年九月入读英国授课型硕士为例，**现在最该做的是把语言成绩考出来**，其他材料可以同时准备。

| 时间 | 做什么 | 完成的标志 |
|---|---|---|
| 入学前 14 到 12 个月 | 定专业和国家，列 8 到 10 所学校 | 冲刺、匹配、保底各有两所以上 |
| 入学前 12 到 10 个月 | 考雅思，准备成绩单和推荐人 | 总分达到目标，小分没有短板 |
| 入学前 11 到 8 个月 | 写个人陈述，分批递交 | 热门专业在首轮截止前递交 |
| 入学前 8 到 4 个月 | 比较录取条件，交押金 | 换到无条件录取 |
| 入学前 4 到 1 个月 | 存款证明、体检、签证 | 拿到签证，订好住宿 |

**雅思从 6.0 到 7.0 怎么排**

- 每周 12 小时左右，通常要三到四个月
- 阅读和听力先提：错题按题型归类，每周只攻一类
- 写作每周两篇，找人批改；只做题不改，很难过 6.5

**预算要包含这几项**：学费、住宿和生活费、签证和医疗附加费、往返机票。各校每年都会调整学费，以录取通知书为准。

把你的绩点、专业、目标国家和预算发来，我按这些条件排一份选校清单。
  `,
  sources: [
    {
      title: '授课型硕士申请时间表指南（演示）',
      authority: '留学顾问知识库',
      source_type: 'guideline',
      reliability: 'medium',
      confidence: 0.82,
      retrieval_method: 'vector',
    },
  ],
  confidence: 0.8,
  workflow: {
    suggested_task_type: 'school_list',
    workflow_name: '选校与时间表',
    workflow_description: '按学生条件生成选校清单和倒排时间表',
    message: '补全学生信息后，我可以生成选校清单和倒排时间表。',
    confidence: 'medium',
    steps: [
      { id: 'profile', name: '学生档案' },
      { id: 'schools', name: '选校清单' },
      { id: 'plan', name: '时间表' },
    ],
  },
};
