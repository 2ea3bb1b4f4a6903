import type { Route } from '../router.ts'
import { bool, fields, filled, listOf, matching, oneOf, optional, text } from '../shapes.ts'
import type { OwnChannel } from '../story/ownChannels.ts'
import { changeableOf, channelOf } from './channels.ts'

const createWidgets = () => new Map<number, object>()

const firstWidget = ({ id: channelId }: OwnChannel) => ({
  launcherAvatarUrl: '',
  launcherLabel: '在线咨询',
  windowTitle: '在线客服',
  themeColor: '#47737A',
  welcomeStrategy: 'history_enhanced',
  fixedWelcomeMessage: '您好，欢迎咨询！我们可以为您提供产品介绍、方案建议与服务支持，请问有什么可以帮您？',
  continueLastTopic: true,
  timezoneGreeting: true,
  dynamicQuestionsEnabled: true,
  questionTrigger: 'immediate',
  fallbackQuestions: [
    { id: 'product', text: '了解产品功能', action: '' },
    { id: 'handoff', text: '联系人工客服', action: '' },
    channelId === 904
      ? { id: 'measure', text: 'Book a measuring visit', action: '' }
      : { id: 'password', text: '如何修改账号密码', action: '' },
  ],
  // The app doesn't show these two settings. When it saves the others, it has to send these back unchanged.
  position: channelId === 904 ? 'left' : 'right',
  hiddenPaths: ['/checkout'],
})

/** The label has to fit the button. Its length is limited in bytes, as Chinese characters are wider than Latin ones. */
const label = (value: unknown) =>
  text(value) ?? (Buffer.byteLength(value as string) > 20 ? 'is too long' : undefined)

const widget = {
  launcherAvatarUrl: text,
  launcherLabel: label,
  windowTitle: matching(/\S/),
  themeColor: matching(/^#[\da-f]{6}$/i),
  welcomeStrategy: oneOf('history_enhanced', 'fixed'),
  fixedWelcomeMessage: text,
  continueLastTopic: bool,
  timezoneGreeting: bool,
  dynamicQuestionsEnabled: bool,
  questionTrigger: oneOf('immediate', 'after_5_seconds', 'returning_visitor'),
  fallbackQuestions: listOf(fields({ id: text, text: filled, action: oneOf('') })),
  position: optional(oneOf('left', 'right')),
  hiddenPaths: optional(listOf(text)),
}

const path = '/api/chatChannel/website/:id/widget-config'

/** The settings of the chat window on the business's website. */
export const widgetRoutes: readonly Route[] = [
  {
    method: 'GET',
    path,
    answer: (call) => {
      const channel = channelOf(call, call.parts.id)
      return call.world.data(createWidgets).get(channel.id) ?? firstWidget(channel)
    },
  },
  {
    method: 'PUT',
    path,
    body: widget,
    answer: (call) => {
      call.world.data(createWidgets).set(changeableOf(call, call.parts.id).id, call.body as object)
    },
  },
]
