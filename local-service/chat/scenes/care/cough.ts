/*
 * Gives one fixed answer about coughs, whatever the question says: warning signs that call for
 * emergency care come first, then likely causes by duration, then what to note down before seeing
 * a doctor.
 */
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const cough: Scene = {
  kinds: ['pulmonary'],
  words: '咳嗽 咳 痰 发烧 发热 胸闷 气短 肺炎 哮喘 呼吸 感冒 copd',
  // Takes no argument, since nothing from the question enters the text.
  answer: () => prose`
**先看有没有需要马上去医院的情况**：呼吸困难、嘴唇发紫、咳血、胸痛、神志不清，或者高热三天不退。有任何一项，不要等，直接去急诊。

没有这些情况的话，先看咳了多久：

| 持续时间 | 常见原因 | 怎么办 |
|---|---|---|
| 3 周以内 | 感冒、急性支气管炎 | 休息、多喝水，多数能自己好 |
| 3 到 8 周 | 感染后咳嗽 | 去呼吸科，必要时拍胸片 |
| 超过 8 周 | 咳嗽变异性哮喘、鼻后滴流、胃食管反流、吸烟 | 胸片和肺功能检查，按原因治疗 |

**去之前记下来，医生会问**

- 白天重还是夜里重，躺下会不会加重
- 痰的颜色和量
- 是否吸烟，是否在吃降压药（普利类药物可能引起干咳）

不要自己吃抗生素：多数急性咳嗽由病毒引起，抗生素没有用。

这些内容帮助你准备就诊，不能代替医生面诊。
  `,
  sources: [
    {
      title: '咳嗽的诊断与治疗指南（2021）',
      authority: '中华医学会呼吸病学分会',
      source_type: 'guideline',
      reliability: 'high',
      confidence: 0.88,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.62,
};
