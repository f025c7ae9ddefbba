import { prose, type Scene } from '../../chat/scene.ts';

const REPLY =
  '您好，给您添麻烦了。您的退货申请已经通过，寄回后我们收到当天验货，48 小时内原路退款。退货地址和运费险说明已经发到您的订单消息里，有问题随时找我。';

export const customerReply: Scene = {
  kinds: ['cs'],
  words: '客户 顾客 退货 退款 差评 投诉 回复 话术 客服 工单 发货 快递',
  answer: () => prose`**可以直接发送：**

> ${REPLY}

客户情绪比较激动的时候，用这一版：

> 非常理解您的心情，换作是我也会着急。这件事我来负责到底：现在先为您登记退款，今天 18 点前给您一个明确的结果。

**能不能退，看三条**

1. 网购商品自收到之日起七日内可以无理由退货，定作的、鲜活易腐的、拆封的音像制品和软件、报纸期刊除外。
2. 商品应当完好。为了检查商品而拆开包装、合理调试，不影响退货。
3. 无理由退货的运费由买家承担，有约定的按约定；商品有质量问题的，运费由商家承担。

承诺过的时间一定要做到。做不到时提前说，比事后道歉有用得多。`,
  sources: [
    {
      title: '中华人民共和国消费者权益保护法 第二十四条、第二十五条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'keyword',
    },
  ],
  confidence: 0.87,
  actions: [
    { type: 'clipboard_write', label: '复制回复', params: { text: REPLY } },
    {
      type: 'show_copilot_card',
      label: '放进回复队列',
      params: {
        customer_name: '演示客户',
        customer_query: '我要退货',
        text: REPLY,
        confidence: 0.87,
      },
    },
  ],
};
