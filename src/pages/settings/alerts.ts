import { reactive } from 'vue'
import { recordOf } from '@/core/records'
import { readStored, writeStored } from '@/platform/storage'

const alertsRecord = 'qorvik.mobile.notification-preferences'

interface Alerts {
  notify: boolean
  sound: boolean
}

/** The alerts that the user wants for new messages. The app only stores this choice. */
export function useAlerts() {
  const { notify, sound } = recordOf(readStored(alertsRecord))
  const alerts = reactive<Alerts>({ notify: notify !== false, sound: sound === true })

  function turn(name: keyof Alerts) {
    alerts[name] = !alerts[name]
    writeStored(alertsRecord, alerts)
  }

  return { alerts, turn }
}
