/*
 * Answers the app's requests about what customers own and have paid: cards, courses, purchases,
 * points and debts. Two routes change a record; the others only read. A typical reading route
 * checks the permission and the customer in one step, has a history function collect the entries
 * for her id, and returns them in pages. The changing routes do all their checks first, then write
 * to the salon's record and announce the change to the customer's shop.
 */
import type {
  getCardHistory,
  getConsumeFlow,
  getCustomerGlobalConfig,
  getDebts,
  getPointHistory,
  getPropertyHistory,
  getPropertyHistoryDetail,
  getRepayments,
  updateCustomerCard,
  updateProperty,
} from '@/core/calls/assets'
import type { Texts } from '@/core/wire'
import { assetChange, cardChange } from '@/core/records/assets'
import { parseChoices, type Routes, type StaffCall } from '../api'
import { assetHistory, assetRecords } from './histories/assets'
import { cardHistory } from './histories/cards'
import { debtsOf, repaymentsOf } from './histories/debts'
import { pointHistory } from './histories/points'
import { kindsOfItem, purchasesOf } from './histories/purchases'
import { longestRemark } from './customer-fields'
import { found, ok, page, Refusal } from '../replies'
import { refuseUnless } from '../sign-in/roles'

/** Returns a sent remark as a list of texts. If `remark` is missing, the list is empty, which deletes the stored remark. */
function readRemark(remark: Texts | null | undefined): string[] {
  // Accepts one text or a list of them. Blank texts are dropped, and the limit applies to all
  // texts together, not to each.
  const texts = [remark ?? []]
    .flat()
    .map(text => String(text).trim())
    .filter(Boolean)
  if (texts.join('').length > longestRemark) throw new Refusal('INVALID_PARAMS', `备注最多${longestRemark}个字符`)
  return texts
}

/**
 * The permission is checked before the customer is looked up. The id returned is the one in her
 * record, since the query holds it as text.
 */
function readCustomerId({ me, query, customer }: StaffCall<{ customerId: unknown }>) {
  refuseUnless(me, 'seeCustomerRecords')
  return customer(query.customerId).id
}

export const assetRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof updateCustomerCard>(
    'PUT /customer/{merchantId}/customer_card/:id',
    cardChange,
    ({ salon, me, id, body, customer, announceChange }) => {
      const card = found(salon.cards.get(id))
      const { isInvalid, shopId } = customer(card.customerId)
      if (isInvalid === 'Y' || card.cardFrom === 'DVN') throw new Refusal('INVALID_PARAMS', '该会员卡不能修改')
      // Any status in the request makes it a restoration, even one other than NORMAL, which is
      // then refused below.
      const isRestored = body.status !== undefined
      // Restoring takes one permission, editing takes both of the others.
      for (const permission of isRestored ? (['restoreCards'] as const) : (['changeCards', 'editCardRemarks'] as const))
        refuseUnless(me, permission)
      // A deleted card can only be restored, and a normal one only edited. Restoring a card twice
      // is therefore refused, and no second RESUME correction is added.
      if (isRestored ? body.status !== 'NORMAL' || card.status !== 'DELETED' : card.status !== 'NORMAL') {
        throw new Refusal('INVALID_PARAMS', '该会员卡的状态已变化，请刷新后重试')
      }
      // An absent remark leaves the stored one alone, while null or an empty list deletes it. This
      // comes before the restoration because a remark that is too long throws, and the card then
      // stays deleted.
      if (body.remark !== undefined) card.remark = readRemark(body.remark)
      if (isRestored) {
        card.status = 'NORMAL'
        salon.corrections.add({ customerId: card.customerId, cardId: id, type: 'RESUME', at: Date.now() })
      }
      announceChange('ASSET', shopId)
      return ok(null, { message: isRestored ? '恢复成功' : '修改成功' })
    },
  )

  forStaff<typeof updateProperty>(
    'PATCH /customer/{merchantId}/property/:id',
    assetChange,
    ({ salon, me, id, body, customer, announceChange }) => {
      const asset = found(salon.propertys.get(id))
      const { shopId } = customer(asset.customerId)
      for (const permission of ['openPackageMenu', 'editPackageRemarks'] as const) refuseUnless(me, permission)
      // Refused before anything is written, so editing the remark is the one change possible here.
      if (body.optType !== 'editRemark') throw new Refusal('INVALID_PARAMS', '不支持的操作')
      asset.remark = readRemark(body.remark)
      announceChange('ASSET', shopId)
      return ok(null, { message: '修改成功' })
    },
  )

  forStaff<typeof getCustomerGlobalConfig>('GET /customer/{merchantId}/customer_global_config', ({ salon }) =>
    ok((salon.metadata.models.customerGlobalConfig as [{ viewTotalCash?: 'Y' | 'N' }])[0]),
  )

  forStaff<typeof getConsumeFlow>('GET /cashier/{merchantId}/consume_flow', call => {
    const kinds = parseChoices(call.query.itemType, kindsOfItem)
    // Without an `itemType` the purchases of all kinds are listed.
    return page(purchasesOf(call.salon, readCustomerId(call), kinds.length ? kinds : [...kindsOfItem]), call.query)
  })

  forStaff<typeof getPropertyHistory>('GET /customer/{merchantId}/property_history', call => {
    const { queryType, mode, status } = call.query as Record<string, string | undefined>
    const [kind] = parseChoices(queryType, ['BONUS', 'SERVICE', 'SWAP'])
    if (!kind) throw new Refusal('INVALID_PARAMS', '请选择记录类型')
    parseChoices(status, ['NORMAL'])
    // A missing `mode` counts as NORMAL, whereas the kind of record has no default and has to be
    // given.
    return page(assetRecords(call.salon, readCustomerId(call), kind, parseChoices(mode, ['NORMAL', 'ROLLBACK'])[0] ?? 'NORMAL'), call.query)
  })

  forStaff<typeof getPropertyHistoryDetail>(
    'GET /customer/{merchantId}/property_history/:propertyId',
    ({ salon, me, params, query, customer }) => {
      refuseUnless(me, 'openPackageMenu')
      const asset = found(salon.propertys.get(Number(params.propertyId)))
      // The customer named in the query has to own the asset. Otherwise the id of one customer
      // would open the history of another's asset.
      if (customer(query.customerId).id !== asset.customerId) throw new Refusal('NOT_FOUND', '没有找到该记录')
      return page(assetHistory(salon, asset), query)
    },
  )

  forStaff<typeof getCardHistory>('GET /customer/{merchantId}/card_history', call => {
    const customerId = readCustomerId(call)
    // The customer's cards are passed on whatever their status, so deleted ones are included.
    return page(
      cardHistory(
        call.salon,
        customerId,
        call.salon.cards.where(card => card.customerId === customerId),
      ),
      call.query,
    )
  })

  forStaff<typeof getPointHistory>('GET /customer/{merchantId}/customer_point_history', call =>
    page(pointHistory(call.salon, readCustomerId(call)), call.query),
  )

  forStaff<typeof getDebts>('GET /customer/{merchantId}/debt', call => {
    const debts = debtsOf(call.salon, readCustomerId(call))
    // Debts aren't split into pages, so `count` is the length of the whole list.
    return ok(debts, { count: debts.length })
  })

  // The debt is looked up together with the customer's id, so both have to be given.
  forStaff<typeof getRepayments>('GET /customer/{merchantId}/repayment', call =>
    ok(found(repaymentsOf(call.salon, readCustomerId(call), Number(call.query.debHistoryId)))),
  )
}
