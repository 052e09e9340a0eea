import { computed, ref, shallowRef } from 'vue'
import { giveGifts } from '@/core/calls/invitations'
import { servesCustomers } from '@/core/metadata/roles'
import type { Customer } from '@/core/records/customer'
import type { GiftHolding } from '@/core/records/invitation'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { loadOwnGifts } from './use-gifts'

/** A gift, and how many of it each customer gets. */
export interface ChosenGift {
  holding: GiftHolding
  num: number
}

/** What each of the customers gets. */
interface Distribution {
  shopId?: Id
  customers: readonly Customer[]
  chosen: ChosenGift[]
}

const notEnough = '亲，礼品余量不足，不足以为顾客分配啦！'

async function send(distribution: Distribution) {
  const { shopId, customers, chosen } = distribution
  const { id: userId = 0, managerRole } = metadata.getMuser()
  const reply = await giveGifts({
    shopId,
    type: 'OUT',
    userId,
    positionNo: servesCustomers(managerRole) ? managerRole : null,
    presentList: chosen.map(({ holding: { id, presentId, present }, num }) => ({ presentId, userPresentId: id, present, num })),
    customerList: [...customers],
  })
  return { ...reply, content: distribution }
}

/** Returns a distribution that was made although no response arrived: then the stock has fallen by its number of gifts. */
async function findGiven(distribution: Distribution) {
  const { shopId, customers, chosen } = distribution
  const now = await loadOwnGifts(shopId)
  const stockOf = ({ id }: GiftHolding) => now.find(each => each.id === id)?.stockNum ?? 0
  return chosen.every(({ holding, num }) => stockOf(holding) <= holding.stockNum - num * customers.length) ? distribution : undefined
}

/** Gives gifts of the user's stock to customers: each of them gets the same. */
export function useGiving() {
  const customers = shallowRef<readonly Customer[]>([])
  const numbers = ref(new Map<Id, number>())
  /** The result. After a lost response, the user may have chosen other customers since. */
  const given = shallowRef<Distribution>()
  const count = computed(() => customers.value.length)
  const total = computed(() => [...numbers.value.values()].reduce((sum, num) => sum + num, 0))

  /** The same customers, in any order, keep the chosen gifts. */
  function chooseCustomers(chosen: readonly Customer[]) {
    const isKnown = ({ id }: Customer) => customers.value.some(each => each.id === id)
    if (chosen.length !== count.value || !chosen.every(isKnown)) numbers.value.clear()
    customers.value = chosen
  }

  const mostOf = ({ stockNum }: GiftHolding) => Math.floor(stockNum / Math.max(1, count.value))
  const stockLeft = ({ id, stockNum }: GiftHolding) => stockNum - (numbers.value.get(id) ?? 0) * count.value

  function toggle(holding: GiftHolding) {
    if (numbers.value.delete(holding.id)) return
    if (mostOf(holding) < 1) message.showToast({ title: notEnough })
    else numbers.value.set(holding.id, 1)
  }

  // What was given can't be changed any more.
  const { create } = createOnce({ create: send, find: findGiven, update: async already => already })
  const { save } = useSave((sent: Distribution) => whileLoading(create(sent)), ({ content }) => void (given.value = content))

  async function give(holdings: readonly GiftHolding[], shopId?: Id) {
    const chosen = holdings.flatMap(holding => ({ holding, num: numbers.value.get(holding.id) ?? 0 })).filter(({ num }) => num)
    if (!chosen.length) return message.showToast({ title: '亲，你还没有选择分配的礼品！' })
    // The server checks the stock: after a lost response, the remaining one may be too low for what was already given.
    await save({ shopId, customers: customers.value, chosen })
  }

  /** Closes the result. The next customers start without gifts. */
  function finish() {
    given.value = undefined
    numbers.value.clear()
  }

  return { customers, chooseCustomers, count, total, numbers, mostOf, stockLeft, toggle, give, given, finish }
}
