import { fenToYuan } from '@/core/format/money'
import type { ConfigRecord } from '@/core/records/config'
import type { AutoRule, DefaultRule, GradeRule } from '@/core/records/customer-class'
import { metadata } from '@/core/services'

const defaultText = '潜在客或者体验客通过购买正式项目、卖品（非赠送）或者开卡后即成为会员'

function describeAutoRule({ type, months, days, min, max }: AutoRule) {
  const yuan = `${fenToYuan(min)} ~ ${fenToYuan(max)}`
  const visits = `${min} ~ ${max}次区间`
  const texts: Record<string, string> = {
    cash: `过去${months}月内现金消费在 ${yuan} 元区间`,
    serviceTimesOfMonth: `过去${months}个月内每月到店次数在${visits}`,
    serviceAvg: `过去${months}个月内平均每月到店次数在${visits}`,
    serviceTotal: `过去${months}个月内总共到店次数在${visits}`,
    lastServiceTime: `上次到店时间在${days}天`,
    cardBalance: `卡金余额在${yuan}元区间`,
  }
  return texts[type] ?? ''
}

function describeAmounts(oneBill: number, total: number) {
  if (oneBill && total) return `单笔水单消费满${oneBill}元或者累计消费满${total}元`
  if (oneBill) return `单笔水单消费满${oneBill}元`
  return total ? `累计消费满${total}元` : ''
}

/**
 * Returns the purchases and amounts that make a customer a member, such as "购买指定项目（补水护理），累计消费满1000元即可成为会员". Rejects if the names can't be
 * loaded.
 */
async function describePurchases(rule: DefaultRule) {
  const { service, pack, cardType } = await metadata.getOrReject(['service', 'pack', 'cardType'])
  const describePurchase = (what: string, offered?: ConfigRecord[] | null, numbers?: string[] | null) => {
    const names = (offered ?? []).filter(({ no }) => no && numbers?.includes(no)).map(({ name }) => name)
    return names.length ? `购买指定${what}（${names.join('、')}）` : ''
  }
  const ways = [
    describePurchase('项目', service, rule.itemNos),
    describePurchase('套餐', pack, rule.packageNos),
    describePurchase('会员卡', cardType, rule.cardTypeNos),
    describeAmounts(fenToYuan(rule.oneBillAmount), fenToYuan(rule.cashAmount)),
  ]
  return `${ways.filter(Boolean).join('，')}即可成为会员`
}

/**
 * Describes which customers belong to a class, such as "是指会员卡的余额低于100元…". Rejects only if names for the text have to be loaded and there is
 * no response.
 */
export async function describeGradeRule(grade?: GradeRule | null): Promise<string> {
  if (!grade) return '--'
  const { type, code, rules } = grade
  const rulesList = grade.rulesList ?? []
  const first = rulesList[0] as DefaultRule | undefined

  if (type === 'DEFAULT' && code === 'DANGER' && first) {
    return `是指会员卡的余额低于${fenToYuan(first.ltBalance)}元，而且项目总次数低于${first.ltTimes}次的会员`
  }
  if (type === 'DEFAULT' && code === 'MEMBER') {
    return first?.ruleType === 'MANUAL' ? describePurchases(first) : (first ?? rules)?.remark || defaultText
  }
  if (type === 'DEFAULT') return rules?.remark ?? ''
  if (type === 'AUTO' && first) return (rulesList as AutoRule[]).map(describeAutoRule).join('、')
  if (type === 'MANUAL' && first) return first.remark ?? ''
  return rules?.remark || '--'
}
