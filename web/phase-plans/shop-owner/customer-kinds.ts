import type { saveShopTarget } from '@/core/calls/phase-reports'
import type { ShopMonthCounts } from '@/core/records/phase-report'

type CountField = Exclude<keyof ShopMonthCounts, 'month'>

interface CustomerKind {
  name: string
  /** The fields with the target and the result. The first one also selects the customers. */
  target: CountField
  result: CountField
  /** The name under which the target is saved. */
  saves: Parameters<typeof saveShopTarget>[0]['optType']
}

/** The kinds of customers that a shop counts, with the server's spelling. */
export const customerKinds: readonly CustomerKind[] = [
  { name: '常来客', target: 'viClk', result: 'viClkKpi', saves: 'savaClk' },
  { name: '新会员', target: 'viNewCustomer', result: 'viNewCustomerKpi', saves: 'savaNewCustomer' },
  { name: '预流失', target: 'viYlsk', result: 'viYlskKpi', saves: 'savaYlck' },
  { name: '沉睡客', target: 'ViCsk', result: 'ViCskKpi', saves: 'savaCsk' },
  { name: '销售期', target: 'viXsq', result: 'viXsqKpi', saves: 'savaXsq' },
]

export const countExplanations = [
  { name: '总客数', explanation: '门店的所有的顾客数量' },
  { name: '新会员', explanation: '新成为"会员"的顾客数量' },
  { name: '销售期顾客', explanation: '处于顾客六期标签"销售期"的顾客数量' },
]
