import { isSafeAddress } from '@/core/addresses'
import { isId, type UnknownRecord } from '@/core/records'
import { readMoment } from '@/domain/calendar/dateTime'
import { momentIn, wallTimeIn } from '@/domain/calendar/zones'
import { hostOrigin } from '@/platform/system'
import { withDefaults } from './defaults'
import './texts'

export interface ManualMedia {
  mediaType: 'image' | 'video'
  url: string
  /** A video needs all of these: the cover, the size in pixels, and the duration. */
  thumbUrl?: string
  width?: number
  height?: number
  duration?: number
}

/** A WeChat Channels video that an account has posted in its Moments. */
interface FinderMaterial {
  sourceChannelId: number
  sourceMomentId: string
  previewTitle: string
}

export const scanIntervals = [15, 30, 60, 120]
export const lookbacks = [6, 12, 24, 48]
export const dailyLimits = [1, 2, 3]

/**
 * The settings for an account's Moments, the posts that its contacts see. A campaign either publishes posts, written by
 * the user or by a skill (instructions for the AI), or likes and comments on the posts of the contacts.
 */
export interface MomentsSettings {
  publishMode: 'skill' | 'manual'
  manualContent: string
  /** Up to nine pictures, or one video. */
  manualMedia: ManualMedia[]
  finderMaterial: FinderMaterial | null
  skillId: number | null
  skillVersionId: number | null
  contentBrief: string
  targetContext: string
  visibility: 'all' | 'private'
  approvalMode: 'automatic' | 'required'
  /** Valid only once. Never log it. */
  approvalToken: string
  mediaUrls: string[]
  autoComment: boolean
  autoLike: boolean
  scanIntervalMinutes: number
  lookbackHours: number
  eventTriggerEnabled: boolean
  dailyLikeLimit: number
  dailyCommentLimit: number
  endAt: string | null
}

const defaults: MomentsSettings = {
  publishMode: 'skill',
  manualContent: '',
  manualMedia: [],
  finderMaterial: null,
  skillId: null,
  skillVersionId: null,
  contentBrief: '',
  targetContext: '',
  visibility: 'all',
  approvalMode: 'automatic',
  approvalToken: '',
  mediaUrls: [],
  autoComment: true,
  autoLike: true,
  scanIntervalMinutes: 30,
  lookbackHours: 24,
  eventTriggerEnabled: false,
  dailyLikeLimit: 1,
  dailyCommentLimit: 1,
  endAt: null,
}

export function readMoments({ wechatMoments }: UnknownRecord): MomentsSettings {
  const moments = withDefaults(defaults, wechatMoments)
  return {
    ...moments,
    // The server may send numbers as text.
    skillId: Number(moments.skillId) || null,
    skillVersionId: Number(moments.skillVersionId) || null,
    scanIntervalMinutes: Number(moments.scanIntervalMinutes),
    lookbackHours: Number(moments.lookbackHours),
    endAt: readMoment(moments.endAt) ? moments.endAt : null,
    dailyLikeLimit: Number(moments.dailyLikeLimit),
    dailyCommentLimit: Number(moments.dailyCommentLimit),
  }
}

/** Whether accounts of this type can run campaigns of this kind. */
export const momentsChannelAllowed = (kind: string, channelType: string): boolean =>
  channelType === 'ipad_wechat' ||
  (kind === 'wechat_moments_publish' && ['wechatapi', 'juhe_wechat'].includes(channelType))

/** Whether accounts of this type can post an uploaded video. For WeChat Channels videos, see `mayPostFinder`. */
export const mayPostVideo = (channelType: string): boolean =>
  ['wechatapi', 'juhe_wechat'].includes(channelType)
export const mayPostFinder = (channelType: string): boolean => channelType === 'juhe_wechat'

export const longestPost = 4000
export const mostImages = 9

/** Returns the last part of the error text's key; empty if the post can be sent. */
export function checkManualMomentPost(
  { manualContent, manualMedia, finderMaterial }: MomentsSettings,
  channelType: string,
): string {
  const isBlank = !manualContent.trim()
  if (!momentsChannelAllowed('wechat_moments_publish', channelType)) return 'channel'
  if ([...manualContent].length > longestPost) return 'text_limit'
  if (manualMedia.length > mostImages) return 'image_limit'
  if (finderMaterial) {
    const { sourceChannelId, sourceMomentId } = finderMaterial
    if (!mayPostFinder(channelType)) return 'international_only'
    if (isBlank || !sourceChannelId || !sourceMomentId || sourceMomentId.length > 64) return 'finder_required'
    return manualMedia.length ? 'mixed_media' : ''
  }
  if (isBlank && !manualMedia.length) return 'content_required'
  return manualMedia.map((medium) => checkMedium(medium, manualMedia, channelType)).find(Boolean) ?? ''
}

function checkMedium(medium: ManualMedia, all: readonly ManualMedia[], channelType: string): string {
  if (!isSafeAddress(medium.url, hostOrigin()) || !['image', 'video'].includes(medium.mediaType))
    return 'invalid_media'
  if (medium.mediaType === 'image') return ''
  if (!mayPostVideo(channelType)) return 'video_channel'
  if (all.length > 1) return 'mixed_media'
  const measures = [medium.width, medium.height, medium.duration]
  return medium.thumbUrl && measures.every((one) => Number(one) > 0) ? '' : 'invalid_media'
}

const isManual = (kind: string, { publishMode }: MomentsSettings) =>
  kind === 'wechat_moments_publish' && publishMode === 'manual'

const writtenAddresses = ({ mediaUrls }: MomentsSettings) =>
  mediaUrls.map((url) => url.trim()).filter(Boolean)

const isEngagementSound = (moments: MomentsSettings) =>
  (moments.autoComment || moments.autoLike) &&
  scanIntervals.includes(moments.scanIntervalMinutes) &&
  lookbacks.includes(moments.lookbackHours) &&
  dailyLimits.includes(moments.dailyLikeLimit) &&
  dailyLimits.includes(moments.dailyCommentLimit)

/**
 * The key of the error text; empty if the settings are valid. If the key doesn't begin with "mobile.", the caller adds
 * "mobile.camp.pc.marketing.config." in front of it.
 */
export function findMomentsProblem(kind: string, moments: MomentsSettings, channelType: string): string {
  const { approvalMode, approvalToken, endAt } = moments
  if (!momentsChannelAllowed(kind, channelType)) return 'wechat_moments.channel_warning'
  if (isManual(kind, moments)) {
    const problem = checkManualMomentPost(moments, channelType)
    return problem && `wechat_moments.manual.errors.${problem}`
  }
  const isPublishing = kind === 'wechat_moments_publish'
  const isIncomplete =
    !isId(moments.skillId) ||
    !isId(moments.skillVersionId) ||
    (approvalMode === 'required' && !approvalToken.trim()) ||
    (isPublishing ? !moments.contentBrief.trim() : !isEngagementSound(moments))
  if (isIncomplete) return 'wechat_moments.config_required'
  if (isPublishing && !writtenAddresses(moments).every((url) => isSafeAddress(url, hostOrigin())))
    return 'wechat_moments.media_url_placeholder'
  return endAt && !(Date.parse(endAt) > Date.now()) ? 'mobile.camp.invalidTime' : ''
}

/**
 * Returns the settings to send. A post is written either by the user or by a skill: the settings for the other way are
 * cleared.
 */
export function buildMoments(kind: string, moments: MomentsSettings): UnknownRecord {
  if (isManual(kind, moments))
    return {
      ...moments,
      skillId: 0,
      skillVersionId: 0,
      contentBrief: '',
      targetContext: '',
      mediaUrls: [],
      approvalMode: 'automatic',
      approvalToken: '',
    }
  return {
    ...moments,
    publishMode: 'skill',
    manualContent: '',
    manualMedia: [],
    finderMaterial: null,
    mediaUrls: kind === 'wechat_moments_publish' ? writtenAddresses(moments) : [],
  }
}

// ---- The last day of the campaign, in China's time zone ----

const zone = 'Asia/Shanghai'
export const lastDayOf = ({ endAt }: MomentsSettings): string =>
  Date.parse(endAt ?? '') ? wallTimeIn(zone, new Date(endAt ?? '')).day : ''
export const endOfDay = (day: string): string => momentIn(zone, { day, clock: '23:59' }).toISOString()
