import type { Customer } from './customers.ts'
import { englishTopics } from './dialogues.ts'
import type { Message } from './messages.ts'
import type { Scenario } from './scenarios.ts'

const minute = 60_000

/**
 * The messages of a conversation that tests a special case, such as a very long chat. Undefined for other
 * conversations. `firstId` is the id of the first message.
 */
export function specialMessages(
  { special }: Scenario,
  { lastAt }: Customer,
  firstId: number,
): Message[] | undefined {
  const rows = special && makers[special]()
  return rows?.map((row, index) => ({
    from: 'customer',
    type: 'text',
    content: '',
    at: lastAt - (rows.length - 1 - index) * minute,
    ...row,
    id: firstId + index,
  }))
}

type Row = Partial<Message>

const staff = { from: 'staff', memberId: 4021 } as const
const outcome = (source: string) => ({
  version: 1,
  state: 'rejected',
  reasonCode: 'CHANNEL_NOT_FOUND',
  source,
})

const makers: Readonly<Record<NonNullable<Scenario['special']>, () => Row[]>> = {
  long: () => {
    const lines = englishTopics.flat()
    return Array.from({ length: 5000 }, (_, index): Row => {
      const [who, content] = lines[index % lines.length] ?? ['c', '']
      return { ...(who === 'b' && { ...staff, status: 'read' }), content: `${content} (${index + 1})` }
    })
  },

  states: () => [
    { content: 'Are you there?' },
    { ...staff, content: 'Being sent', status: 'pending' },
    { ...staff, content: 'Sent', status: 'sent' },
    { ...staff, content: 'Read', status: 'read' },
    { ...staff, content: 'Failed', status: 'fail' },
    {
      ...staff,
      content: 'Failed for want of a channel',
      status: 'fail',
      more: { deliveryOutcome: outcome('pre_dispatch_rejection') },
    },
    { ...staff, content: 'Withdrawn', status: 'revoked' },
    { ...staff, content: 'Never reported' },
  ],

  media: () => [
    { content: 'This is our living room', type: 'text' },
    { type: 'image', content: 'SAMPLES/room.svg' },
    { ...staff, status: 'read', type: 'image', content: 'SAMPLES/fabric.svg' },
    { type: 'audio', content: 'SAMPLES/hello.wav' },
    { type: 'file', content: 'SAMPLES/floor-plan.pdf', more: { fileName: 'Floor plan, second floor.pdf' } },
    { type: 'image', content: 'SAMPLES/gone.png' },
    { content: 'I found these: https://kestwyn.example/blinds?room=kitchen (the second one).' },
    {
      ...staff,
      status: 'read',
      content: 'That one is in stock.',
      more: {
        quotePreview: { senderName: 'Sofia Walker', text: 'I found these', availability: 'available' },
      },
    },
    {
      content: 'Lovely',
      more: { quotePreview: { senderName: 'Mia Chen', text: '', availability: 'revoked' } },
    },
    {
      ...staff,
      status: 'sent',
      type: 'template',
      content: JSON.stringify({
        componentsJson: JSON.stringify([
          { type: 'HEADER', format: 'TEXT', text: 'Your order' },
          { type: 'BODY', text: 'Hello $(name), your curtains are *ready*. We fit them on $(day).' },
          { type: 'FOOTER', text: 'Kestwyn Living' },
          {
            type: 'BUTTONS',
            buttons: [{ type: 'URL', text: 'Change the day', url: 'https://kestwyn.example' }],
          },
        ]),
        templateParams: { name: 'Sofia', day: 'Friday' },
      }),
    },
    { type: 'sticker', content: '' },
  ],

  hostile: () => [
    { content: '<img src=x onerror=alert(1)><script>alert(2)</script>' },
    { content: 'javascript:alert(3) https://user:secret@kestwyn.example/a http://192.0.2.1/\u202Egnp.exe' },
    { content: `https://kestwyn.example/${')'.repeat(3000)}` },
    { content: 'W'.repeat(600) },
    { content: '\u202Emoc.elpmaxe.nywtsek' },
    { content: '𝔘𝔫𝔦𝔠𝔬𝔡𝔢 👩‍👩‍👧‍👦 ééé' + '\u0301'.repeat(60) },
    { ...staff, status: 'read', content: 'Thank you for your message.' },
  ],

  group: () => [
    { content: 'Grace:\nIs the showroom open on Sunday?', more: { senderChannelMemberKey: 'm1' } },
    { ...staff, status: 'read', content: 'We are open from 11 to 6.' },
    { content: '阿强：\n太好了，周日见！', more: { senderChannelMemberKey: 'm2' } },
  ],
}
