import type { PushDetails } from '@/core/records/push'
import type { DemoStep } from '../demo/step'
import { addNotification } from '../notifications/notify-staff'
import { goods } from '../config/catalogue'
import { findShopOwner } from '../salon/staff'
import { dayStamp, hour, midnight, monthAndDay } from '../salon/time'
import { stockOf, transferBillsOf } from './stock'

export const addDemoStock: DemoStep = (salon, random, now) => {
  const sendTime = midnight(now, -1) + 10 * hour
  for (const { id: shopId, name } of salon.shops) {
    const owner = findShopOwner(salon.staff, shopId)
    if (!owner) continue

    const notify = (text: string, ext: PushDetails) => addNotification(salon, { userId: owner.id, module: 'STOCK', text, ext, sendTime })

    const { id } = transferBillsOf(salon).add({
      no: `YH${dayStamp(sendTime)}${shopId}`,
      shopId,
      shopUserName: owner.name,
      submitTs: sendTime,
      shopRemark: '周末活动用，请周五前送到',
      detailList: goods.slice(0, 5).map(({ no, name, typeNo, price }) => {
        const num = random.between(2, 12)
        const unitPrice = price / 2
        return { property: { no, name, typeNo }, num, unitPrice, amount: unitPrice * num }
      }),
    })
    notify(`${name}的要货单已提交`, { code: 'STOCK_TRANSFER', id })

    for (const [code, days, products] of [
      ['STOCK_EXPIRING', 6, goods.slice(0, 3)],
      ['STOCK_EXPIRED', -2, goods.slice(5)],
    ] as const) {
      const invalidTime = midnight(now, days)
      for (const { no: propertyNo, name: propertyName, typeNo } of products) {
        stockOf(salon).add({ shopId, invalidTime, propertyNo, propertyName, typeNo, quantity: random.between(1, 20) })
      }
      const state = days > 0 ? '即将过期' : '已过期'
      notify(`${name}有${products.length}种产品${state}（${monthAndDay(invalidTime)}）`, { code, shopId, invalidTime })
    }
  }
}
