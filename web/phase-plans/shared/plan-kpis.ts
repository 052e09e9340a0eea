/*
 * Defines the kinds of targets that a plan can have, with their names, units and explanations, and
 * the largest amount.
 */
import type { PlanKpi } from '../records/phase-plan'
import type { Fen } from '@/core/wire'

/**
 * Counted in fen, a hundredth of a yuan, so this is 999,999 yuan.
 */
export const largestAmount: Fen = 99_999_900

interface PlanKpiType {
  key: PlanKpi
  name: string
  unit: 'money' | 'count'
  explanation: string
}

export const planKpis: readonly PlanKpiType[] = [
  { key: 'cashKpi', name: '现金', unit: 'money', explanation: '顾客使用现金类支付方式购买项目/卖品/开充卡业绩' },
  { key: 'serviceKpi', name: '消卡', unit: 'money', explanation: '员工做手工服务时产生的项目消耗业绩' },
  { key: 'customerCountKpi', name: '人头', unit: 'count', explanation: '员工服务的顾客数量' },
  { key: 'customerTimesKpi', name: '人次', unit: 'count', explanation: '员工服务顾客的次数，不去重，但是同一天到店两次，计为1' },
  { key: 'newCustomerKpi', name: '新客', unit: 'count', explanation: '到店购买门店正式项目的顾客数；即统计有多少人新成为了会员' },
]
