import { computed, watch } from 'vue'
import { saveUserConfig } from '@/core/calls/staff'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { message, metadata } from '@/core/services'
import type { Reply } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { readSectionOrder, saveSectionOrder, type ModuleSortEntry } from '../section-order'
import { listChoices, type ChoiceType } from './choices'
import { toBody } from './config-body'

export type SettingType = 'sort' | ChoiceType

export interface SettingProps {
  show: boolean
  type: SettingType
  user: SignedInUser
  config?: DashboardConfig
  /** Sections that the user's home page doesn't have. */
  hiddenModuleList?: string[]
}

const fields = { kpi: 'dashboardKpi', event: 'dashboardEvent', push: 'push' } as const

/** The settings of the home page. Starts with the stored ones each time it opens. */
export function useSectionSetting(props: SettingProps, { submit, close }: { submit: () => void; close: () => void }) {
  const choices = computed(() => (props.type === 'sort' ? [] : listChoices(props.type, props.user, props.config)))
  /** Until the user's settings have loaded, saving would replace them by the default ones. */
  const isKnown = computed(() => props.type === 'sort' || props.config?.userId !== undefined)

  function switchesNow() {
    if (props.type === 'sort' || !isKnown.value) return {}
    const chosen = props.config?.[fields[props.type]] ?? {}
    // New kinds of notifications are on by default.
    const isOn = (key: string) => chosen[key] ?? props.type === 'push'
    const switches: Record<string, boolean> = Object.fromEntries(choices.value.map(({ key }) => [key, isOn(key)]))
    return props.type === 'push' ? { ...switches, enable: !!chosen.enable } : switches
  }

  const { draft, restart, save, leave } = useForm({
    start: () => ({ order: readSectionOrder(props.user.id).map(entry => ({ ...entry })), switches: switchesNow() }),
    validate: ({ switches }) => props.type === 'kpi' && !switches.cash && !switches.consume && '现金和消耗至少勾选一项',
    async send({ order, switches }): Promise<Reply | boolean> {
      const { type, user, config } = props
      if (type === 'sort') {
        saveSectionOrder(user.id!, order)
        return true
      }
      await metadata.get(['merchantConfig'])
      return saveUserConfig(toBody({ ...config, [fields[type]]: switches }, user))
    },
    onSaved() {
      if (props.type !== 'sort') message.showToast({ title: '修改成功' })
      submit()
    },
    close,
  })
  watch(() => props.show && isKnown.value, canStart => canStart && restart())

  const isOffered = ({ key }: ModuleSortEntry) => !props.hiddenModuleList?.includes(key)
  const sections = computed({
    get: () => draft.value.order.filter(isOffered),
    /** Sections that aren't offered keep their places. */
    set(entries) {
      const next = [...entries]
      draft.value.order = draft.value.order.map(entry => (isOffered(entry) ? next.shift()! : entry))
    },
  })

  const confirm = () => isKnown.value && save()

  return { draft, choices, sections, isKnown, confirm, leave }
}
