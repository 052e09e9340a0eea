import { computed, watch } from 'vue'
import { getTodoList } from '@/core/calls/todos'
import { getNow } from '@/core/format/clock'
import { comingDay } from '@/core/format/dates'
import { isAdviser, isShopOwner } from '@/core/metadata/roles'
import type { ManagerRole, SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export interface TodoProps {
  user: SignedInUser
  shopId?: Id
}

const maxTodos = 3

function staffFilter(role: ManagerRole | undefined, userNo: string) {
  if (isShopOwner(role) || !userNo) return {}
  return { userNos: userNo, [isAdviser(role) ? 'adviserNos' : 'beauticianNos']: userNo }
}

export function useTodos(props: TodoProps) {
  const { answer, failure, loading, loadUnlessRunning } = useLatest(
    async (shopIds: string, role: ManagerRole | undefined, userNo: string) => {
      const reply = await getTodoList({
        shopIds,
        actionTime: 'TODAY',
        orderSorts: 'asc',
        orderCloums: 'a.ACTION_TIME',
        ...staffFilter(role, userNo),
      })
      return { rows: contentOf(reply) ?? [], count: reply.count ?? 0 }
    },
    { of: ['action', 'customer'], shops: shopIds => shopIds },
  )

  const reloadTodos = () => {
    const { managerRole, no = '' } = props.user
    return props.shopId ? loadUnlessRunning(String(props.shopId), managerRole, no) : undefined
  }
  watch([() => props.shopId, () => props.user.no, () => props.user.managerRole], reloadTodos, { immediate: true })

  const todos = computed(() => answer.value?.rows.slice(0, maxTodos))

  const isVisible = computed(() => {
    if (!todos.value) return !!failure.value
    return todos.value.some(({ actionTime }) => !actionTime || comingDay(actionTime, getNow()))
  })

  const isPending = computed(() => loading.value && !answer.value)
  const userNo = computed(() => (!isShopOwner(props.user.managerRole) && props.user.no) || '-1')

  return { todos, total: computed(() => answer.value?.count ?? 0), failure, reloadTodos, isPending, isVisible, userNo }
}
