/** WeChat sends its emoticons as names in square brackets. This table contains the emoji for each name. */
const table =
  '调皮/調皮 😜;微笑 🙂;撇嘴 😒;色 😍;发呆/發呆 😳;得意 😎;流泪/流淚 😢;害羞 😊;闭嘴/閉嘴 🤐;睡 😴;大哭 😭;尴尬/尷尬 😅;发怒/發怒 😡;呲牙 😁;惊讶/驚訝 😮;苦涩/苦澀 🥲;可怜/可憐 🥺;难过/難過 🙁;酷 😎;抓狂 😫;吐 🤮;偷笑 🤭;可爱/可愛 🥰;白眼 🙄;傲慢 😏;困 🥱;惊恐/驚恐 😱;憨笑 😄;疑问/疑問 ❓;嘘/噓 🤫;晕/暈 😵;衰 😞;敲打 🔨;再见/再見 👋;擦汗 😓;抠鼻/摳鼻 👃;鼓掌 👏;坏笑/壞笑 😏;捂脸/捂臉 🤦;笑哭 😂;破涕为笑/破涕為笑 😂;666 🤙;强/強 👍;弱 👎;握手 🤝;胜利/勝利 ✌️;抱拳 🙏;合十 🙏;OK 👌;爱心/愛心 ❤️;心碎 💔;玫瑰 🌹;凋谢/凋謝 🥀;庆祝/慶祝 🎉;礼物/禮物 🎁'

const emoticonNames: ReadonlyMap<string, string> = new Map(
  table.split(';').flatMap((row) => {
    const [names = '', emoji = ''] = row.split(' ')
    return names.split('/').map((name) => [name, emoji] as const)
  }),
)

export const replaceEmoticons = (text: string): string =>
  text.replace(/\[([^[\]\r\n]{1,8})\]/g, (written, name: string) => emoticonNames.get(name) ?? written)

/** The words of a message as the chat shows them. Only this kind of WeChat account sends emoticons as names. */
export const shownWords = (text: string, channelType: string): string =>
  channelType === 'wechatapi' ? replaceEmoticons(text) : text
