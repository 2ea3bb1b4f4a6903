import { expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { sessionStore } from '@/core/session'
import { reportText } from './reportText'

test('words that no screen has shown yet come when a view asks for them', async () => {
  sessionStore.locale = 'en'
  const view = computed(() => reportText('home.vs_yesterday'))
  expect(view.value).toBe('mobile.report.dashboard.home.vs_yesterday')
  await vi.waitFor(() => expect(view.value).toBe('vs. yesterday'), 30_000)
})
