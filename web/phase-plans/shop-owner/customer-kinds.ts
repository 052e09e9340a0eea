import type { saveShopTarget } from '../calls/phase-reports'
import type { ShopMonthCounts } from '../records/phase-report'

type CountField = Exclude<keyof ShopMonthCounts, 'month'>

interface CustomerKind {
  name: string
  /** The field with the target. Its name is also the code for loading the customers of this kind. */
  target: CountField
  result: CountField
  optType: Parameters<typeof saveShopTarget>[0]['optType']
}

/** The kinds of customers that a shop has targets for. The field names are spelled as on the server. */
export const customerKinds: readonly CustomerKind[] = [
  { name: '常来客', target: 'viClk', result: 'viClkKpi', optType: 'savaClk' },
  { name: '新会员', target: 'viNewCustomer', result: 'viNewCustomerKpi', optType: 'savaNewCustomer' },
  { name: '预流失', target: 'viYlsk', result: 'viYlskKpi', optType: 'savaYlck' },
  { name: '沉睡客', target: 'ViCsk', result: 'ViCskKpi', optType: 'savaCsk' },
  { name: '销售期', target: 'viXsq', result: 'viXsqKpi', optType: 'savaXsq' },
]

export const countExplanations = [
  { name: '总客数', explanation: '门店的所有的顾客数量' },
  { name: '新会员', explanation: '新成为"会员"的顾客数量' },
  { name: '销售期顾客', explanation: '处于顾客六期标签"销售期"的顾客数量' },
]
