import type { Component } from 'vue'
import { loadIcons } from '@/components/icons/iconSet'
import type { PageOptions, PageRoute } from '@/platform/pages'

type PageModule = (options: PageOptions) => Promise<{ default: Component }>

/** A page for signing in or registering. It needs only the texts and icons that are loaded when the app starts. */
const firstPage = (path: string, load: PageModule): PageRoute => ({
  path,
  load: async (options) => (await load(options)).default,
})

const page = (path: string, load: PageModule): PageRoute => ({
  path,
  load: async (options) => {
    const [{ default: component }] = await Promise.all([
      load(options),
      import('@/i18n/sharedTexts'),
      loadIcons(),
    ])
    return component
  },
})

/** An address for many kinds of records. The kinds in `own` have their own pages, all others use `shared`. */
const pageOfKind = (path: string, own: Record<string, PageModule>, shared: PageModule): PageRoute =>
  page(path, (options) => {
    const [, load = shared] = Object.entries(own).find(([kind]) => kind === options.resource) ?? []
    return load(options)
  })

export const loginPage = firstPage('pages/login/index', () => import('@/pages/login/index.vue'))

export const routes: readonly PageRoute[] = [
  page('pages/home/index', () => import('@/pages/home/index.vue')),
  page('pages/inbox/index', () => import('@/pages/inbox/index.vue')),
  page('pages/customers/index', () => import('@/pages/customers/index.vue')),
  page('pages/marketing/index', () => import('@/pages/marketing/index.vue')),
  page('pages/more/index', () => import('@/pages/more/index.vue')),
  page('pages/web/index', () => import('@/pages/web/index.vue')),
  page('pages/captcha/index', () => import('@/pages/captcha/index.vue')),
  page('pages/settings/index', () => import('@/pages/settings/index.vue')),
  loginPage,
  firstPage('pages/login/register', () => import('@/pages/login/register.vue')),
  pageOfKind(
    'pages/resource/index',
    {
      bills: () => import('@/pages/ledger/bills.vue'),
      bots: () => import('@/pages/bots/index.vue'),
      channels: () => import('@/pages/channels/index.vue'),
      knowledge: () => import('@/pages/knowledge/index.vue'),
      labels: () => import('@/pages/tags/index.vue'),
      notifications: () => import('@/pages/notifications/index.vue'),
      points: () => import('@/pages/ledger/points.vue'),
      roles: () => import('@/pages/roles/index.vue'),
      tags: () => import('@/pages/tags/index.vue'),
      team: () => import('@/pages/team/index.vue'),
      users: () => import('@/pages/users/index.vue'),
    },
    () => import('@/pages/records/list.vue'),
  ),
  page('pages/chat/index', () => import('@/pages/chat/index.vue')),
  page('pages/customer/index', () => import('@/pages/customer/index.vue')),
  page('pages/campaign/index', () => import('@/pages/campaign/index.vue')),
  pageOfKind(
    'pages/resource-detail/index',
    {
      bots: () => import('@/pages/bots/editor/index.vue'),
      channels: () => import('@/pages/channels/detail/index.vue'),
      documents: () => import('@/pages/knowledge/document/index.vue'),
      knowledge: () => import('@/pages/knowledge/base/index.vue'),
      roles: () => import('@/pages/roles/detail.vue'),
      team: () => import('@/pages/team/detail/index.vue'),
    },
    () => import('@/pages/records/detail.vue'),
  ),
  page('pages/experts/index', () => import('@/pages/experts/index.vue')),
  page('pages/support/index', () => import('@/pages/support/index.vue')),
  page('pages/account/index', () => import('@/pages/account/index.vue')),
  page('pages/resource-purchase/index', () => import('@/pages/resource-purchase/index.vue')),
  page('pages/skills/index', () => import('@/pages/skills/index.vue')),
  page('pages/industry-knowledge/index', () => import('@/pages/industry-knowledge/index.vue')),
  page('pages/whatsapp-templates/index', () => import('@/pages/whatsapp-templates/index.vue')),
  // The gallery is a page for developers and tests. It shows every widget in all its states.
  ...(import.meta.env.MODE === 'sandbox' ? [page('gallery', () => import('@/pages/gallery/index.vue'))] : []),
]
