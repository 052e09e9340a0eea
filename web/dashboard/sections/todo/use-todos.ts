import { computed, watch } from 'vue'
import { getTodoList } from '@/core/calls/todos'
import { comingDay } from '@/core/format/dates'
import { isAdviser, isShopOwner } from '@/core/metadata/roles'
import type { ManagerRole, SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export interface TodoProps {
  user: SignedInUser
  /** The shop of the home page. */
  shopId: Id
}

const shown = 3

/** Shop owners see the to-dos of all employees. */
function ownerOf(role: ManagerRole | undefined, userNo: string) {
  if (isShopOwner(role) || !userNo) return {}
  return { userNos: userNo, [isAdviser(role) ? 'adviserNos' : 'beauticianNos']: userNo }
}

/** The first of today's unfinished to-dos, and how many there are. */
export function useTodos(props: TodoProps) {
  const { answer, failure, loading, refresh } = useLatest(async (shopIds: string, role: ManagerRole | undefined, userNo: string) => {
    const reply = await getTodoList({
      shopIds,
      actionTime: 'TODAY',
      orderSorts: 'asc',
      // the column's name on the wire
      orderCloums: 'a.ACTION_TIME',
      ...ownerOf(role, userNo),
    })
    return { rows: contentOf(reply) ?? [], count: reply.count ?? 0 }
  }, { of: 'action' })

  const ask = () => {
    const { managerRole, no = '' } = props.user
    return props.shopId > 0 ? refresh(String(props.shopId), managerRole, no) : undefined
  }
  watch([() => props.shopId, () => props.user.no, () => props.user.managerRole], ask, { immediate: true })

  const todos = computed(() => answer.value?.rows.slice(0, shown))

  /** The section shows itself while one of them is due between today and the day after tomorrow. */
  const isVisible = computed(() => {
    if (!todos.value) return !!failure.value
    return todos.value.some(({ actionTime }) => comingDay(actionTime, metadata.getTs()))
  })

  const isPending = computed(() => loading.value && !answer.value)
  const userNo = computed(() => (!isShopOwner(props.user.managerRole) && props.user.no) || '-1')

  return { todos, total: computed(() => answer.value?.count ?? 0), failure, ask, isPending, isVisible, userNo }
}
