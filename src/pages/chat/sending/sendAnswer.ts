import { recordOf, type UnknownRecord } from '@/core/records'

const idsOf = ({ retryMessageId, msgId, messageId, ID }: UnknownRecord) => [
  retryMessageId,
  msgId,
  messageId,
  ID,
]
const allIdsOf = (data: UnknownRecord) => [...idsOf(data), recordOf(data.message).ID]

/** Finds the id of a sent message in the server's answer, or in the error if the request failed. */
export function extractSentMessageId(answer: unknown): number | undefined {
  const reply = recordOf(answer)
  const data = recordOf(reply.data)
  const responseData = recordOf(recordOf(reply.response).data)
  const candidates = [
    ...idsOf(reply),
    ...allIdsOf(data),
    ...allIdsOf(recordOf(data.data)),
    ...idsOf(responseData),
    ...allIdsOf(recordOf(responseData.data)),
  ]
  return candidates.map(Number).find((id) => Number.isFinite(id) && id > 0)
}
