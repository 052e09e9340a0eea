import { computed } from 'vue'
import { saveUserConfig } from '@/core/calls/staff'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { message, metadata } from '@/core/services'
import type { Reply } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { getSectionOrder, saveSectionOrder, type ModuleSortEntry } from './section-order'
import { listChoices, type ChoiceType } from './choices'
import { toConfigBody } from './config-body'

export type SettingType = 'sort' | ChoiceType

export interface SettingProps {
  show: boolean
  type: SettingType
  user: SignedInUser
  config?: DashboardConfig
  hiddenModuleList?: string[]
}

const fields = { kpi: 'dashboardKpi', event: 'dashboardEvent', push: 'push' } as const

/** State of the settings sheet. */
export function useSectionSetting(props: SettingProps, { submit, close }: { submit: () => void; close: () => void }) {
  const choices = computed(() => (props.type === 'sort' ? [] : listChoices(props.type, props.user, props.config)))
  /** Whether the user's settings are known. Until they have loaded, saving would replace them by the default settings. */
  const isKnown = computed(() => props.type === 'sort' || props.config?.userId !== undefined)

  function currentSwitches(): Record<string, boolean> {
    if (props.type === 'sort' || !isKnown.value) return {}
    const chosen = props.config?.[fields[props.type]] ?? {}
    // New kinds of notifications are on by default.
    const isOn = (key: string) => chosen[key] ?? props.type === 'push'
    const switches: Record<string, boolean> = Object.fromEntries(choices.value.map(({ key }) => [key, isOn(key)]))
    return props.type === 'push' ? { ...switches, enable: !!chosen.enable } : switches
  }

  const { draft, save, leave } = useForm({
    start: () => ({ order: getSectionOrder(props.user.id).map(entry => ({ ...entry })), switches: currentSwitches() }),
    validate: ({ switches }) => props.type === 'kpi' && !switches.cash && !switches.consume && '现金和消耗至少勾选一项',
    async send({ order, switches }): Promise<Reply | boolean> {
      const { type, user, config } = props
      if (type === 'sort') {
        saveSectionOrder(user.id!, order)
        return true
      }
      await metadata.get(['merchantConfig'])
      return saveUserConfig(toConfigBody({ ...config, [fields[type]]: switches }, user))
    },
    onSaved() {
      if (props.type !== 'sort') message.showToast({ title: '修改成功' })
      submit()
    },
    close,
  })

  const isOffered = ({ key }: ModuleSortEntry) => !props.hiddenModuleList?.includes(key)
  const sections = computed({
    get: () => draft.value.order.filter(isOffered),
    /** Stores a new order of the sections that are offered to the user. Hidden sections keep their positions. */
    set(entries) {
      const next = [...entries]
      draft.value.order = draft.value.order.map(entry => (isOffered(entry) ? next.shift()! : entry))
    },
  })

  const confirm = () => isKnown.value && save()

  return { draft, choices, sections, isKnown, confirm, leave }
}
