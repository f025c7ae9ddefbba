/*
 * Gives a shop's customer service a reply that can be sent as it stands, picked by patterns in the
 * buyer's message. A calmer variant and the return rules follow it in the answer. replyTo makes
 * the choice and is called both for the answer text and for the actions that copy the reply or
 * show it on a card.
 */
import { prose, type Question, type Scene } from '#local-service/chat/scene.ts';

/** Ready to be sent; the first one that fits the buyer's trouble. */
const REPLIES: [trouble: RegExp, reply: string][] = [
  [
    /发错|漏发|少发|错发/,
    '您好，非常抱歉，是我们发错了。正确的商品今天就补发，运费由我们承担；收到的那件不用急着退，我安排快递上门取件。',
  ],
  [
    /没发货|不发货|发货慢|发货太慢|催发货|几天了|什么时候发|物流|快递/,
    '您好，让您久等了。我已经催仓库优先处理您的订单，今天 18 点前把快递单号发给您；到时还没有发出，您想退款我马上办理。',
  ],
  [
    /差评/,
    '您好，看到您的评价，是我们没做好。请告诉我具体哪里不满意，退换或者补偿您来选，今天就处理完。',
  ],
  [
    /质量|坏了|破损|漏液|开线|褪色/,
    '您好，给您添麻烦了。麻烦拍一张有问题的地方发给我，确认后今天就为您补发或者退款，运费由我们承担。',
  ],
];

/**
 * The fallback of replyTo, so a plain return request needs no row in REPLIES.
 */
const RETURN =
  '您好，给您添麻烦了。您的退货申请已经通过，寄回后我们收到当天验货，48 小时内原路退款。退货地址和运费险说明已经发到您的订单消息里，有问题随时找我。';

/**
 * Falls back to the whole text when `own` is undefined. The order of REPLIES matters, because the
 * first matching row wins: "发错了，快递几天了" fits the first two rows and gets the wrong-item reply.
 */
const replyTo = ({ text, own = text }: Question) =>
  REPLIES.find(([trouble]) => trouble.test(own))?.[1] ?? RETURN;

const CUSTOM = /定制|定做|刻字|印名字/;

export const customerReply: Scene = {
  kinds: ['cs'],
  words:
    '客户 顾客 买家 退货 退款 退换 无理由 差评 投诉 回复 话术 发货 快递 物流 发错 漏发 少发 质量问题',
  answer: (question) => prose`${
    CUSTOM.test(question.text)
      ? '**按买家要求定制的商品，可以不支持七天无理由退货**，前提是下单前已经说明；做错了、有质量问题的，照样要退。\n\n'
      : ''
  }**可以直接发送：**

> ${CUSTOM.test(question.text) ? '您好，这款是按您的要求单独定制的，下单页已经注明不支持七天无理由退货，还请理解。如果有做错或者质量问题，请拍照发给我，我马上为您处理。' : replyTo(question)}

客户情绪比较激动的时候，用这一版：

> 非常理解您的心情，换作是我也会着急。这件事我来负责到底：现在先为您登记，今天 18 点前给您一个明确的结果。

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
  actions(question) {
    const text = replyTo(question);
    return [
      { type: 'clipboard_write', label: '复制回复', params: { text } },
      {
        type: 'show_copilot_card',
        label: '放进回复队列',
        params: {
          customer_name: '演示客户',
          customer_query: question.own ?? question.text,
          text,
          confidence: 0.87,
        },
      },
    ];
  },
};
