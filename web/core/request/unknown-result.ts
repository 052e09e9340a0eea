import type { Subject } from '../changes'

/**
 * The place in the app where users can check whether a change was saved, by the subject of the change. A subject is left out if the page
 * that sends the change shows the result anyway, and the change can be repeated without harm.
 */
const places: Partial<Record<string, string>> = {
  action: '待办事项',
  aiText: '历史记录',
  approval: '审批待办',
  asset: '顾客的权益',
  attendance: '考勤记录',
  /**
   * Bills only change when a group-buy coupon is redeemed. This doesn't always create a bill, so users have to check the coupon's remaining
   * uses.
   */
  bill: '券码剩余次数',
  booking: '预约',
  contact: '好友列表',
  customer: '顾客资料',
  event: '事件',
  invitation: '礼品余量',
  log: '服务日志',
  moment: '朋友圈',
  newContact: '添加客户',
  plan: '计划',
  profile: '顾客档案',
  profit: '推广收益',
  report: '汇报记录',
  review: '评价',
  script: '话术库',
  shift: '班次和排班',
  staff: '“我的”页面',
  target: '目标',
  wechatAccount: '客服号',
} satisfies Partial<Record<Subject, string>>

/** What messages call the changed data, if this differs from the name in `places`. */
const names: typeof places = {
  aiText: 'AI文案',
  asset: '顾客权益',
  attendance: '考勤',
  bill: '券码核销',
  contact: '好友',
  invitation: '礼品',
  profit: '提现',
  report: '汇报',
  script: '话术',
  staff: '个人信息',
}

export const nameOfChange = (subject: string) => names[subject] ?? places[subject]

/**
 * Returns the message for a change that may have been saved, because there was no answer. `undefined` if there is nothing to look at, such as
 * after the check of a captcha or an upload: it can simply be sent again.
 */
export function describeUnknownResult(subject: string) {
  const place = places[subject]
  return place && `网络中断，不确定是否已保存。请先查看${place}，没有保存再重试`
}
