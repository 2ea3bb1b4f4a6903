import { randomUUID } from 'node:crypto'
import { contains, pageOf } from '../paging.ts'
import { demand } from '../rights.ts'
import { type Call, Refusal, refuse, type Route } from '../router.ts'
import { bool, fields, filled, id, listOf, matching, oneOf, text, whole, digits } from '../shapes.ts'
import { createSchemes, type GivenTier, listSilent, type Scheme, toTiers } from '../story/dormant.ts'
import { storedFiles } from '../story/files.ts'

// ---- Silent customers ----

const schemesOf = (call: Call): Scheme[] => {
  demand(call, 'marketing')
  return call.world.data(createSchemes)
}

function saveScheme(call: Call) {
  const { tiers, ...body } = call.body as Pick<Scheme, 'name' | 'recalculateTime'> & { tiers: GivenTier[] }
  const schemes = schemesOf(call)
  const stored = schemes.find((one) => one.id === Number(call.parts.id))
  if (call.parts.id && stored?.source !== 'tenant_custom')
    throw refuse(call, 404, ['方案不可编辑', '方案不可編輯', 'This scheme can’t be changed.'])
  if (schemes.some((one) => one.name === body.name && one !== stored))
    throw refuse(call, 200, ['方案名称已存在', '方案名稱已存在', 'This scheme name is taken.'], 7)
  const currentVersionId = Math.max(...schemes.map((one) => one.currentVersionId)) + 1
  const scheme: Scheme = {
    source: 'tenant_custom',
    ...body,
    id: stored?.id ?? Math.max(...schemes.map((one) => one.id)) + 1,
    status: 'scheme_enabled',
    currentVersion: (stored?.currentVersion ?? 0) + 1,
    currentVersionId,
    tiers: toTiers(tiers, currentVersionId),
  }
  if (stored) Object.assign(stored, scheme)
  else schemes.push(scheme)
  // The app can't rely on getting the saved scheme back.
  return stored ? {} : { scheme }
}

function preview(call: Call) {
  const { schemeId, channelId, keyword, tierId, includeExcluded, removedCustomerIds, ...paging } =
    call.body as {
      schemeId: number
      channelId: number
      keyword: string
      tierId: number
      includeExcluded: boolean
      removedCustomerIds: number[]
      page: number
      pageSize: number
    }
  const scheme = schemesOf(call).find((one) => one.id === schemeId)
  if (!scheme) throw new Refusal(404, 'there is no such scheme')
  const customers = listSilent(call.world, call.account, scheme, channelId, removedCustomerIds)
  const found = customers.filter(
    ({ tier, person, exclusionReason }) =>
      (!tierId || tier.id === tierId) &&
      contains(keyword, person.name) &&
      (includeExcluded || !exclusionReason),
  )
  const { list, total } = pageOf(found, paging)
  return {
    customers: list.map(({ person, tier, dormantDays, exclusionReason }) => ({
      customerId: person.customer.id,
      customerName: person.name,
      tierName: tier.name,
      dormantDays,
      excluded: exclusionReason !== '',
      exclusionReason,
    })),
    total,
    tiers: scheme.tiers
      .filter(({ enabled }) => enabled)
      .map(({ id: ownId }) => ({
        tierId: ownId,
        totalCount: customers.filter(({ tier, exclusionReason }) => tier.id === ownId && !exclusionReason)
          .length,
      })),
  }
}

// ---- Voices ----

const voices = [
  {
    id: 'voice-linnea',
    name: 'Linnea',
    status: 'ready',
    preview_url: ' https://files.kestwyn.example/linnea.mp3 ',
  },
  { id: 'voice-xujing', name: '许静 · 门店', status: 'available', source: 'custom' },
  { id: 'voice-new', name: 'Mia', status: 'training', source: 'custom' },
]

// ---- Moments ----

/** Stores a photo or video for Moments. Refuses files with the same messages as the real service. */
async function keepMedium({ body, origin }: Call) {
  const file = body instanceof FormData ? body.get('file') : undefined
  if (!(file instanceof File)) throw new Refusal(400, '每次请选择一个有效素材，最大100MB')
  if (file.name.startsWith('broken')) throw new Refusal(500, '图片上传失败。')
  const name = randomUUID()
  const isVideo = !/\.(jpe?g|png|webp)$/i.test(file.name)
  storedFiles.set(name, { type: file.type, bytes: Buffer.from(await file.arrayBuffer()) })
  const url = `${origin}/sandbox/files/${name}`
  return {
    mediaType: isVideo ? 'video' : 'image',
    url,
    ...(isVideo && { thumbUrl: url, width: 720, height: 1280, duration: 12 }),
  }
}

const finderPage = 5
const finderVideos = Array.from({ length: 12 }, (_, at) => ({
  sourceMomentId: `moment-${at + 1}`,
  finderNickname: at % 3 ? '凯思文窗饰' : 'Linen & Light',
  finderDescription: at % 4 ? `第 ${at + 1} 期：一扇窗的改造` : '',
  coverUrl: '',
}))

/**
 * Two oddities of the real server, which the app has to handle: the first page is empty although others follow, and the
 * final page gives its own cursor as that of the next page.
 */
function listFinderVideos({ body }: Call) {
  const { maxId } = body as { maxId: string }
  if (!maxId) return { items: [], firstPageMd5: 'c0ffee', nextMaxId: '0', hasMore: true }
  const start = Number(maxId)
  const end = Math.min(start + finderPage, finderVideos.length)
  return {
    items: finderVideos.slice(start, end),
    firstPageMd5: 'c0ffee',
    nextMaxId: String(end === finderVideos.length ? maxId : end),
    hasMore: true,
  }
}

const root = '/api/v1/marketing/dormant-schemes'
const scheme = {
  name: filled,
  status: oneOf('scheme_enabled'),
  timezone: oneOf('Asia/Shanghai'),
  recalculateTime: matching(/^\d\d:\d\d$/),
  tiers: listOf(fields({ name: filled, startDay: id, enabled: bool })),
}

export const marketingToolRoutes: readonly Route[] = [
  {
    method: 'GET',
    path: root,
    query: { page: digits, pageSize: digits },
    answer: (call) => ({ schemes: schemesOf(call) }),
  },
  { method: 'POST', path: root, body: scheme, answer: saveScheme },
  { method: 'PUT', path: `${root}/:id`, body: { ...scheme, id }, answer: saveScheme },
  {
    method: 'POST',
    path: '/api/v1/marketing/dormant-audiences/preview',
    body: {
      schemeId: id,
      channelId: id,
      keyword: text,
      tierId: whole,
      includeExcluded: bool,
      page: id,
      pageSize: id,
      removedCustomerIds: listOf(id),
    },
    answer: preview,
  },
  { method: 'GET', path: '/api/voice-reply/voices', answer: () => voices },
  { method: 'POST', path: '/api/file/wechat-moments/media', answer: keepMedium },
  {
    method: 'POST',
    path: '/api/v1/channel/wechat-moments/finder-materials',
    body: { channelId: id, maxId: text, firstPageMd5: text },
    answer: listFinderVideos,
  },
]
