/**
 * Every API object under a short name, for pages that use several. The first screen and `core` import the single
 * objects instead, since this module loads them all.
 */
import { authApi } from './auth'
import { billingApi } from './billing'
import { channelApi } from './channels'
import { customerApi } from './customers'
import { dashboardApi } from './dashboard'
import { emailApi } from './email'
import { inboxApi } from './inbox'
import { notificationApi } from './notifications'
import { orderApi } from './orders'
import { productApi } from './products'
import { roleApi } from './roles'
import { smsApi } from './sms'
import { tagApi, tagOptions } from './tags'
import { teamApi } from './teams'
import { updateCustomerAvatar, uploadProfileAvatar } from './uploads'
import { userApi } from './user'

export const appApi = {
  auth: authApi,
  dashboard: dashboardApi,
  user: { ...userApi, uploadProfileAvatar },
  channels: channelApi,
  customers: { ...customerApi, updateCustomerAvatar },
  notifications: notificationApi,
  sms: smsApi,
  email: emailApi,
  products: productApi,
  orders: orderApi,
  billing: billingApi,
  inbox: inboxApi,
  tags: tagApi,
  tagOptions,
  team: teamApi,
  roles: roleApi,
}
