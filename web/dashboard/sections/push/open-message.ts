import dayjs from 'dayjs'
import { getBillDetail } from '@/core/calls/bills'
import { updateCrmMessages } from '@/core/calls/push'
import { resolvePushRoute } from '@/core/phone/push-route'
import type { CrmMessage } from '@/core/records/push'
import type { PositionNo, SignedInUser } from '@/core/records/staff'
import { message, router } from '@/core/services'
import type { Id } from '@/core/wire'

interface LogDetails {
  billId?: Id
  shopId?: Id
  userId?: Id
  positionNo?: PositionNo
  consumeTime?: number
}

/** Marks a message read and opens the page it speaks of. */
export async function openMessage(told: CrmMessage, user: SignedInUser) {
  // That she has read it doesn't hold her up, and isn't worth a word when it fails.
  updateCrmMessages({ id: told.id, ids: [told.id], isRead: 'Y' }).catch(() => undefined)
  if (told.module === 'CUSTOMER_LOG_REMIND' && told.ext?.type === 'LOG_ADD') return openBillServiceLog(told, user)
  const { name, params } = resolvePushRoute(told, user)
  if (name && router.hasPage(name)) await router.push({ name, params })
}

/** Opens the service log of a visit, unless its bill no longer stands. */
export async function openBillServiceLog({ ext = {} }: CrmMessage, user: SignedInUser) {
  const { billId, shopId, userId, positionNo, consumeTime } = ext as LogDetails
  const reply = await getBillDetail({ id: billId!, type: 'BILL' }).catch(() => undefined)
  if (!reply) return
  if (reply.code !== 'SUCCESS') return message.showToast({ title: reply.message || '操作请求失败' })
  const bill = reply.content as { status?: string } | null
  if (!bill) return
  if (bill.status === 'HISTORY' || bill.status === 'CANCEL') return message.showToast({ title: '该单据已删除' })
  if (!router.hasPage('logFill')) return
  await router.push({
    name: 'logFill',
    params: {
      userName_: user.name,
      defaultOpt_: {
        shop: [{ id: shopId }],
        user: [{ id: userId ?? user.id, positionNo: positionNo ?? user.managerRole }],
      },
      startTime_: +dayjs(consumeTime).startOf('day'),
      endTime_: +dayjs(consumeTime).endOf('day'),
      fromWhere: billId,
    },
  })
}
