import { readCount } from '@/core/records'
import { findQuota } from '@/domain/billing/quotas'
import './texts'

/** How much of one purchased resource the workspace uses. */
export interface UsageMetric {
  /** The server's code for the resource. */
  resourceType: string
  /** A text key; empty if the resource isn't sold by region. */
  region: string
  used: number | undefined
  quota: number | undefined
  over: boolean
  /** The used part of the quota, at most 100. Undefined if the numbers are missing or the quota is 0. */
  percent: number | undefined
}

export interface UsageCard {
  icon: string
  /** `title` and `unit` are text keys. */
  title: string
  unit: string
  metrics: UsageMetric[]
}

/** The resources that can be bought. `regions` contains the server's codes, each with the text key of its region. */
const resources = [
  {
    icon: 'chat',
    title: 'mobile.accountWechat',
    unit: 'mobile.accountSeats',
    regions: {
      WECHAT_ECO_MAINLAND_SEAT_COUNT: 'mobile.accountMainland',
      WECHAT_ECO_INTL_SEAT_COUNT: 'mobile.accountInternational',
    },
  },
  {
    icon: 'users',
    title: 'mobile.accountAccounts',
    unit: 'mobile.accountUsersUnit',
    regions: { USER_COUNT: '' },
  },
  {
    icon: 'book',
    title: 'mobile.accountXiaohongshu',
    unit: 'mobile.accountSeats',
    regions: { XIAOHONGSHU_ACCOUNT_COUNT: '' },
  },
  {
    icon: 'play',
    title: 'mobile.accountDouyin',
    unit: 'mobile.accountSeats',
    regions: { DOUYIN_ACCOUNT_COUNT: '' },
  },
]

export const readUsage = (rows: readonly unknown[]): UsageCard[] =>
  resources.map(({ regions, ...card }) => ({
    ...card,
    metrics: Object.entries(regions).map(([resourceType, region]) => readMetric(rows, resourceType, region)),
  }))

function readMetric(rows: readonly unknown[], resourceType: string, region: string): UsageMetric {
  const row = findQuota(rows, resourceType)
  const used = readCount(row?.used)
  const quota = readCount(row?.quota)
  const known = used !== undefined && quota !== undefined
  return {
    resourceType,
    region,
    used,
    quota,
    over: known && used > quota,
    percent: known && quota > 0 ? Math.min(100, (used / quota) * 100) : undefined,
  }
}
