import { computed, ref, shallowRef, watch } from 'vue'
import { getEventCount } from '@/core/calls/events'
import { metadata } from '@/core/services'
import type { DashboardConfig, Id, SignedInUser } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import type { ShopBarSelection } from '@/kit/shop-bar/start-selection'
import { buildTiles, type EventTile } from './event-kinds'

export interface EventProps {
  user: SignedInUser
  /** The shop of the home page, and which section has chosen it last. */
  shopId: Id
  shopType: string
  /** Grows when events may have changed. */
  updateNum: number
  config?: DashboardConfig
}

/** Staff as a selector knows them, or the signed-in person. */
type Chosen = Pick<SignedInUser, 'id' | 'managerRole'> & { userId?: Id; positionNo?: string }

/** Whose customers are counted: those of the chosen staff, by their positions, else her own. */
function staffQuery({ user: chosen }: ShopBarSelection, user: SignedInUser) {
  const people = (chosen.length ? chosen : [user]).map((each: Chosen) =>
    ({ id: each.userId ?? each.id, role: each.positionNo ?? each.managerRole }))
  const idsOf = (role: string) => people.filter(each => each.role === role).map(({ id }) => id).join()
  return { adviserNos: idsOf('FIRST') || undefined, beauticianNos: idsOf('SECOND') || undefined }
}

/** How many customers there are whom the system has noticed, kind by kind. */
export function useEvents(props: EventProps) {
  const selection = shallowRef<ShopBarSelection>()
  const hasGrades = ref(true)
  const { answer, failure, load } = useLatest(async (query: object) => {
    const { code, success, content } = await getEventCount(query)
    if (code !== 'SUCCESS' || success === false) throw new Error(code)
    return buildTiles(content ?? {})
  })

  const ask = () =>
    selection.value &&
    load({ shopId: selection.value.shop.map(({ id }) => id).join(), ...staffQuery(selection.value, props.user) })
  watch(selection, ask)
  watch(() => props.updateNum, ask)
  void metadata.get(['customerGlobalConfig']).then(
    ({ customerGlobalConfig: [config] = [] }) => (hasGrades.value = config?.customerGrade?.isEnable !== 'N'),
    () => undefined,
  )

  const tiles = computed(() => {
    const { config } = props
    if (!config) return
    return answer.value?.filter(({ key }) => config.dashboardEvent?.[key] && (key !== 'GRADE_REMIND' || hasGrades.value))
  })

  /** What the page of these events is opened with. */
  const paramsOf = (tile: EventTile) => ({ ...selection.value, ...tile, status: '1' })

  return { failure, ask, selection, tiles, paramsOf }
}
