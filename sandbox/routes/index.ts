import type { Route } from '../router.ts'
import { agentChatRoutes } from './agentChats.ts'
import { agentRoutes, botRoutes } from './agents.ts'
import { assistantRoutes } from './assistant.ts'
import { authRoutes } from './auth.ts'
import { autoFriendRoutes } from './autoFriend.ts'
import { billingRoutes } from './billing.ts'
import { captchaRoutes } from './captcha.ts'
import { channelRoutes } from './channels.ts'
import { codeRoutes } from './codes.ts'
import { conversationRoutes } from './conversations.ts'
import { customerRoutes } from './customers.ts'
import { dailyGreetingRoutes } from './dailyGreeting.ts'
import { dashboardRoutes } from './dashboard.ts'
import { fileRoutes } from './files.ts'
import { helpRoutes } from './help.ts'
import { industryRoutes } from './industry.ts'
import { knowledgeRoutes } from './knowledge.ts'
import { marketingRoutes } from './marketing.ts'
import { marketingToolRoutes } from './marketingTools.ts'
import { memberRoutes } from './members.ts'
import { menuRoutes } from './menu.ts'
import { messageRoutes, phraseRoutes } from './messages.ts'
import { nativeConnectionRoutes } from './nativeConnections.ts'
import { newChannelRoutes } from './newChannels.ts'
import { newCustomerRoutes } from './newCustomers.ts'
import { notificationRoutes } from './notifications.ts'
import { orderRoutes } from './orders.ts'
import { productRoutes } from './products.ts'
import { purchaseRoutes } from './purchases.ts'
import { releaseRoutes } from './releases.ts'
import { roleRoutes } from './roles.ts'
import { skillRoutes } from './skills.ts'
import { tagRoutes } from './tags.ts'
import { teamRoutes } from './teams.ts'
import { templateRoutes } from './templates.ts'
import { userRoutes } from './user.ts'
import { widgetRoutes } from './widgets.ts'

export const routes: readonly Route[] = [
  ...agentChatRoutes,
  ...agentRoutes,
  ...assistantRoutes,
  ...authRoutes,
  ...autoFriendRoutes,
  ...billingRoutes,
  ...botRoutes,
  ...captchaRoutes,
  ...channelRoutes,
  ...codeRoutes,
  ...conversationRoutes,
  ...customerRoutes,
  ...dashboardRoutes,
  ...fileRoutes,
  ...helpRoutes,
  ...industryRoutes,
  ...knowledgeRoutes,
  ...marketingRoutes,
  ...dailyGreetingRoutes,
  ...marketingToolRoutes,
  ...memberRoutes,
  ...menuRoutes,
  ...messageRoutes,
  ...nativeConnectionRoutes,
  ...newChannelRoutes,
  ...newCustomerRoutes,
  ...notificationRoutes,
  ...orderRoutes,
  ...phraseRoutes,
  ...productRoutes,
  ...purchaseRoutes,
  ...releaseRoutes,
  ...roleRoutes,
  ...skillRoutes,
  ...tagRoutes,
  ...teamRoutes,
  ...templateRoutes,
  ...userRoutes,
  ...widgetRoutes,
]
