import type { KpiCode } from '@/core/records/kpi'

export interface KpiType {
  /** Name of the KPI in settings, in sales figures, and as a field of an employee's monthly target. */
  key: string
  /** Name of the KPI in targets, rankings and reports. Only eight of the types have it. */
  code?: KpiCode
  name: string
  unit: 'money' | 'count' | 'hours'
  explanation: string
  shortExplanation?: string
  /** How the KPI differs from a figure that users may compare it with, such as the sum of the employees' results. */
  difference?: string
}

export const explainKpi = ({ explanation, difference }: KpiType) => [explanation, difference].filter(Boolean).join('。')

export const kpiTypes: readonly KpiType[] = [
  {
    key: 'cash',
    code: 'CASH',
    name: '现金',
    unit: 'money',
    explanation: '顾客使用现金类支付方式购买项目/卖品/开充卡业绩',
    shortExplanation: '顾客使用现金类支付方式购买项目',
  },
  { key: 'consume', code: 'CONSUME', name: '消耗', unit: 'money', explanation: '员工做手工服务时产生的项目消耗业绩' },
  {
    key: 'card',
    code: 'CARD',
    name: '划卡',
    unit: 'money',
    explanation: '顾客使用卡金支付购买项目/卖品的业绩',
    shortExplanation: '顾客使用卡金支付购买项目',
  },
  {
    key: 'customerCount',
    code: 'CUSTOMER_COUNT',
    name: '客数',
    unit: 'count',
    explanation: '员工服务的顾客数量',
    difference: '合计中，同一位顾客只计一次',
  },
  {
    key: 'customerTimes',
    code: 'CUSTOMER_TIMES',
    name: '客次',
    unit: 'count',
    explanation: '员工服务顾客的次数',
    difference: '按本店水单统计，工作审计中的“服务客次”则按本店员工统计，包括到他店帮忙的客次',
  },
  {
    key: 'customerDevelop',
    code: 'CUSTOMER_DEVELOP',
    name: '拓客',
    unit: 'count',
    explanation: '首次到店开单的新客数量',
    difference: '六期管理表中的“新客”是成为会员的顾客，与“留客”相同',
  },
  { key: 'customerHold', code: 'CUSTOMER_HOLD', name: '留客', unit: 'count', explanation: '成为会员的新客数量' },
  { key: 'propertyCount', code: 'PROPERTY_COUNT', name: '项目数', unit: 'count', explanation: '员工所服务的项目总数' },
  { key: 'commissionFee', name: '提成', unit: 'money', explanation: '员工获得的销售提成：销售项目、卖品、开卡、充值' },
  { key: 'manualFee', name: '手工费', unit: 'money', explanation: '员工因服务项目而获得的手工费' },
  {
    key: 'goods',
    name: '卖品业绩',
    unit: 'money',
    explanation: '所有卖品的总销售业绩，包括现金、划卡金、划赠金、其他支付产生的业绩综合',
  },
  {
    key: 'totalConsumeKpi',
    name: '总耗业绩',
    unit: 'money',
    explanation: '为查询时间段内，消耗业绩和卖品业绩之和',
    shortExplanation: '消耗业绩和卖品业绩之和',
  },
  { key: 'workHours', name: '项目工时', unit: 'hours', explanation: '员工所服务的项目工时数' },
]
