/**
 * Every API object under a short name, for pages that use several. The first screen and `core` import the single
 * objects instead, since this module loads them all.
 */
import { authApi } from './auth'
import { billingApi } from './billing'
import { dashboardApi } from './dashboard'
import { emailApi } from './email'
import { notificationApi } from './notifications'
import { orderApi } from './orders'
import { productApi } from './products'
import { smsApi } from './sms'
import { uploadProfileAvatar } from './uploads'
import { userApi } from './user'

export const appApi = {
  auth: authApi,
  dashboard: dashboardApi,
  user: { ...userApi, uploadProfileAvatar },
  notifications: notificationApi,
  sms: smsApi,
  email: emailApi,
  products: productApi,
  orders: orderApi,
  billing: billingApi,
}
