import { computed, ref, shallowRef } from 'vue'
import { giveGifts } from '../calls/invitations'
import { servesCustomers } from '@/core/metadata/roles'
import type { Customer } from '@/core/records/customer'
import type { GiftHolding } from '../records/invitation'
import { sendIrrevocable } from '@/core/request/send-irrevocable'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'

/** A gift, and how many of it each customer gets. */
export interface ChosenGift {
  holding: GiftHolding
  num: number
}

interface Distribution {
  shopId?: Id
  customers: readonly Customer[]
  chosen: ChosenGift[]
}

const notEnough = '亲，礼品余量不足，不足以为顾客分配啦！'

function toRecipient(customer: Customer) {
  const { id, name, mobile, no, shopId, departmentNo, stage, classifyCode, classifySubCode, classifyThdCode } = customer
  return { id, name, mobile, no, shopId, departmentNo, stage, classifyCode, classifySubCode, classifyThdCode }
}

function sendGifts({ shopId, customers, chosen }: Distribution) {
  const { id: userId = 0, managerRole } = metadata.getMuser()
  const distribution = {
    shopId,
    type: 'OUT' as const,
    userId,
    positionNo: servesCustomers(managerRole) ? managerRole : null,
    presentList: chosen.map(({ holding: { id, presentId, present }, num }) => ({ presentId, userPresentId: id, present, num })),
    // Sorted, so that a retry is the same request even if the user has chosen the customers in another order.
    customerList: customers.map(toRecipient).sort((one, other) => one.id - other.id),
  }
  const given = chosen.map(({ holding, num }) => [holding.id, num])
  const customerIds = distribution.customerList.map(({ id }) => id)
  return sendIrrevocable(['gifts', customerIds, given], requestId => giveGifts(distribution, undefined, requestId), '再分配一次')
}

export function useGiving(shopId?: Id) {
  const customers = shallowRef<readonly Customer[]>([])
  const numbers = ref(new Map<Id, number>())
  const given = shallowRef<Distribution>()
  const count = computed(() => customers.value.length)
  const total = computed(() => [...numbers.value.values()].reduce((sum, num) => sum + num, 0))

  function chooseCustomers(chosen: readonly Customer[]) {
    const isKnown = ({ id }: Customer) => customers.value.some(each => each.id === id)
    if (chosen.length !== count.value || !chosen.every(isKnown)) numbers.value.clear()
    customers.value = chosen
  }

  const mostOf = ({ stockNum }: GiftHolding) => Math.floor(stockNum / Math.max(1, count.value))
  /** Returns how many of a gift will be left after the distribution. Once the gifts have been given, this is the current stock. */
  const stockLeft = ({ id, stockNum }: GiftHolding) => stockNum - (given.value ? 0 : (numbers.value.get(id) ?? 0) * count.value)

  function toggleGift(holding: GiftHolding) {
    if (numbers.value.delete(holding.id)) return
    if (mostOf(holding) < 1) message.error(notEnough)
    else numbers.value.set(holding.id, 1)
  }

  /** Sends the distribution. If the server refuses it, also clears the choice of gifts, because the stock has probably changed. */
  async function send(distribution: Distribution) {
    const reply = await whileSaving(sendGifts(distribution))
    if (reply.code !== 'SUCCESS') numbers.value.clear()
    return reply
  }
  const { save } = useSave(send, (_, distribution) => void (given.value = distribution))

  async function give(holdings: readonly GiftHolding[]) {
    const chosen = holdings.flatMap(holding => ({ holding, num: numbers.value.get(holding.id) ?? 0 })).filter(({ num }) => num)
    if (!chosen.length) return message.error('亲，你还没有选择分配的礼品！')
    await save({ shopId, customers: customers.value, chosen })
  }

  const setNumber = (holding: GiftHolding, num: number) => void numbers.value.set(holding.id, num)
  const explainLimit = (bound: 'min' | 'max') => message.error(bound === 'max' ? notEnough : '分配数不能小于1！')

  function finish() {
    given.value = undefined
    numbers.value.clear()
  }

  return {
    customers,
    chooseCustomers,
    count,
    total,
    numbers,
    mostOf,
    stockLeft,
    toggleGift,
    setNumber,
    explainLimit,
    give,
    given,
    finish,
  }
}
