/** A line of a chat. "c" is the customer, "b" the business: its bot or its staff. */
export type Line = readonly ['c' | 'b', string]
type Topic = readonly Line[]

const read = (text: string): Topic[] =>
  text
    .trim()
    .split(/\n\s*\n/)
    .map((topic) =>
      topic.split('\n').map((line): Line => {
        const [who = 'c', ...words] = line.trim().split(': ')
        return [who === 'b' ? 'b' : 'c', words.join(': ')]
      }),
    )

export const englishTopics = read(`
c: Hi! Do you do blackout curtains for a bedroom that faces east?
b: Hello! Yes. For east-facing rooms most people take our triple weave, it keeps out 99% of the light.
c: Perfect. How much would it be for a window of 2.4 m by 2.6 m?
b: With the ceiling track and fitting about S$ 620. We measure before you order, so there are no surprises.
c: Great, can someone come on Saturday?

c: Our roller blind in the kitchen makes a grinding noise since yesterday
b: Sorry to hear that. Does it happen on the way up, on the way down, or both?
c: Only on the way up
b: Then it is most likely the chain, not the motor. Could you send us a photo of the right bracket?
c: Will do when I'm home
b: Thank you. If it is the chain we replace it free of charge, yours is still under warranty.

c: Good morning, which fabric is easier to clean, linen or polyester?
b: Good morning! Polyester: 30 degrees in the machine and hang it up damp. Linen looks warmer, but should be dry-cleaned.
c: We have two cats so polyester it is 😄
b: A wise choice. The "Harbour" weave also hides cat hair well. Shall I send you three samples?
c: Yes please, in the lighter greys

c: Where is my order? It was supposed to arrive today
b: Let me look that up for you. It left our workshop this morning and should reach you between 3 and 6 pm.
c: OK thanks, my neighbour can take it if I'm out
b: Noted, I told the driver.

c: Do the motorised tracks work with a phone?
b: They do. You can open and close them from the app, with a remote, or on a schedule.
c: And if there is a power cut?
b: You can pull the curtain by hand at any time, the motor simply follows.
c: That was my main worry. What does a 4 m track cost?
b: S$ 480 with the motor, plus S$ 90 for fitting.

c: Could I move the fitting from Thursday to next week?
b: Of course. Tuesday at 10 or Wednesday at 2?
c: Wednesday at 2 is good
b: Done. You will get a reminder the day before.

c: Hello, I'm furnishing 18 rooms of a small hotel. Do you work with businesses?
b: We do, with pleasure. Hotels get flame-retardant fabrics and a contact of their own.
c: When could you show us samples?
b: Our colleague from the hotel team could visit you this week. Which part of town are you in?
c: Near Tanjong Pagar

c: The sheer curtains look lovely, thank you so much!
b: That makes our day. Would you let us show a photo of them in our gallery?
c: Sure, I'll send you one tonight
`)

export const chineseTopics = read(`
c: 你好，请问卧室朝东，有没有遮光效果好的窗帘？
b: 您好！朝东的房间推荐三层织的遮光布，遮光率 99%。
c: 窗户宽 2.4 米，高 2.6 米，大概多少钱？
b: 含轨道和安装约 2,980 元。下单前我们会上门测量，不会有额外费用。
c: 好的，周六可以来量吗？

c: 我家的电动轨道今天早上突然不动了
b: 抱歉给您添麻烦了。请问遥控器上的指示灯还亮吗？
c: 不亮了
b: 多半是电池没电了，换一节 CR2032 就可以。换好后长按 3 秒即可重新配对。
c: 换好了，可以用了，谢谢！

c: 亚麻和涤纶哪个好打理？
b: 涤纶更好打理，30 度机洗，带水汽挂起来就平整。亚麻更有质感，但建议干洗。
c: 家里有猫，那就涤纶吧
b: 好的，给您寄三种浅灰色的样布，您看看手感。

c: 请问我的订单到哪里了？
b: 我帮您查一下。今天早上已经从工厂发出，预计明天下午送到。
c: 好的，辛苦了

c: 安装时间能改到下周吗？这周要出差
b: 可以的，下周二上午 10 点或者周三下午 2 点，哪个方便？
c: 周三下午吧
b: 已经为您改好，前一天会发短信提醒。

c: 民宿有 12 个房间，想统一换窗帘，有优惠吗？
b: 有的，10 间以上可以享受工程价，面料也有阻燃的可选。
c: 能先看看样品吗？
b: 当然，我们商务同事这周可以带样册过去，请问在哪个区？
c: 在徐汇

c: 上次装的纱帘很好看，邻居也想要
b: 太好了，谢谢您的推荐！邻居下单时报您的名字，两家都减 5%。
c: 那我把你们推给她

c: 儿童房的卷帘，绳子安全吗？
b: 儿童房我们只装无绳款，用手轻轻一推就可以升降，没有绳圈。
c: 这个好，有什么颜色？
b: 有奶白、浅粉、雾蓝和浅绿四种，图片发给您看看。
`)

/** The messages that customers send after a reply from the staff. */
export const followUps = {
  en: [
    'Great, thank you!',
    'OK, and how long does that take?',
    'Perfect 👍',
    'Let me ask my husband and get back to you.',
  ],
  zh: ['好的，谢谢！', '那大概要多久？', '明白了 👍', '我和家人商量一下再回复您。'],
}
