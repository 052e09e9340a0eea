import { computed, shallowRef, toRef } from 'vue'
import { saveUserConfig } from '@/core/calls/staff'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { message, metadata } from '@/core/services'
import { useForm } from '@/kit/requests/use-form'
import { fetchUserConfig, useUserConfig } from '../use-user-config'
import { listChoices, type ChoiceType } from './choices'
import { toConfigBody } from './config-body'

export interface SwitchProps {
  type: ChoiceType
  user: SignedInUser
}

const fields = { kpi: 'dashboardKpi', event: 'dashboardEvent', push: 'push' } as const

/** The form in which the user chooses the figures, events or notifications that a section of the home page shows. */
export function useSwitches(props: SwitchProps, close: () => void) {
  const { config, failure, loadConfig } = useUserConfig(toRef(() => props.user))
  void loadConfig()
  const choices = computed(() => listChoices(props.type, props.user, config.value))

  /** Returns for each option whether it is on. For notifications, `enable` also tells whether the user gets any at all. */
  function readSwitches(settings: DashboardConfig = {}): Record<string, boolean> {
    const chosen = settings[fields[props.type]] ?? {}
    // A notification that is missing in the settings is on. Figures and events are off.
    const isOn = (key: string) => chosen[key] ?? props.type === 'push'
    const switches = Object.fromEntries(choices.value.map(({ key }) => [key, isOn(key)]))
    return props.type === 'push' ? { ...switches, enable: !!chosen.enable } : switches
  }

  /** The user's settings on the server. They are loaded again before saving, because the user may have changed others on another device. */
  const stored = shallowRef<DashboardConfig>()
  const { draft, save, leave } = useForm({
    start: () => readSwitches(config.value),
    async latest() {
      await metadata.get(['merchantConfig'])
      stored.value = await fetchUserConfig(props.user)
      return readSwitches(stored.value)
    },
    validate: switches => props.type === 'kpi' && !switches.cash && !switches.consume && '现金和消耗至少勾选一项',
    send: switches => saveUserConfig(toConfigBody({ ...stored.value, [fields[props.type]]: switches }, props.user)),
    onSaved: () => message.showToast({ title: '修改成功' }),
    close,
  })

  return { draft, choices, config, failure, loadConfig, save, leave }
}
