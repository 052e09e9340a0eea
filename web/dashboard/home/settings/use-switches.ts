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

/** Lets the user switch the contents of a home section on or off. */
export function useSwitches(props: SwitchProps, close: () => void) {
  const { config, failure, loadConfig } = useUserConfig(toRef(() => props.user))
  void loadConfig()
  const choices = computed(() => listChoices(props.type, props.user, config.value))

  function switchesIn(settings: DashboardConfig = {}): Record<string, boolean> {
    const chosen = settings[fields[props.type]] ?? {}
    // New kinds of notifications are on by default.
    const isOn = (key: string) => chosen[key] ?? props.type === 'push'
    const switches = Object.fromEntries(choices.value.map(({ key }) => [key, isOn(key)]))
    return props.type === 'push' ? { ...switches, enable: !!chosen.enable } : switches
  }

  /** The stored settings, which may have been changed on another device. */
  const stored = shallowRef<DashboardConfig>()
  const { draft, save, leave } = useForm({
    start: () => switchesIn(config.value),
    async latest() {
      await metadata.get(['merchantConfig'])
      stored.value = await fetchUserConfig(props.user)
      return switchesIn(stored.value)
    },
    validate: switches => props.type === 'kpi' && !switches.cash && !switches.consume && '现金和消耗至少勾选一项',
    send: switches => saveUserConfig(toConfigBody({ ...stored.value, [fields[props.type]]: switches }, props.user)),
    onSaved: () => message.showToast({ title: '修改成功' }),
    close,
  })

  return { draft, choices, config, failure, loadConfig, save, leave }
}
