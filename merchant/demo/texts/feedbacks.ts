/** What advisers write after they have followed up an event or finished a to-do, by the type of the event or to-do. */
const feedbacks: Record<string, string[]> = {
  SERVICE: [
    '最近出差，回来再约时间',
    '电话未接，已发微信',
    '家里有事走不开，月底再联系',
    '工作忙，说周末看时间',
    '搬家后离得远，介绍了附近的门店',
  ],
  RIGHTS: ['介绍了续卡优惠，顾客考虑中', '想先用完剩余次数再决定', '发了本月疗程方案，下次到店细聊'],
  RIGHTS_REMIND: ['已提醒有效期，顾客会尽快来用', '已告知到期日，这两天回复到店时间', '顾客知道快到期了，想带朋友一起来'],
  BIRTH: ['已送上生日祝福，顾客很开心', '发了祝福语音，顾客回复感谢', '已祝福，提醒生日当月双倍积分'],
  GRADE_REMIND: ['已说明保级条件，顾客考虑充值', '顾客知道了，下次到店再看', '介绍了充值活动，顾客想和家人商量'],
  ASSESSMENT: ['已致电道歉，顾客表示理解', '店长当面道歉，顾客接受了', '已向顾客解释并道歉，下次提前安排好'],
  SERVICE_CYCLE: ['顾客这周忙，下周再联系', '已提醒护理周期，顾客在看时间', '电话未接，已发微信'],
  ITEM_CYCLE: ['没有不适，效果保持得不错', '感觉不错，问了居家怎么护理', '已经恢复正常，没有别的问题'],
  GOODS_PURCHASE_CYCLE: ['用着不错，没有刺激感', '每天都在用，快用完了想再买', '用得少，又讲了一遍用法'],
  CONSULT_UNCOMPLETED: ['还在考虑，下次到店再聊', '想和家人商量后再决定', '觉得价格偏高，推荐先做一次体验'],
  REVISIT: ['做完很舒服，没有不适', '状态不错，提醒多喝水', '睡得比平时好，下次还想约同一位'],
  CALL: ['已通话，顾客近况不错', '电话未接，已发微信', '顾客在开会，约好晚上再打'],
  GREETING: ['已问候，顾客回复感谢', '发了问候，聊了最近的皮肤状态', '顾客说最近换季有点干，提醒了补水'],
  SMS: ['短信已发送', '顾客已回复短信'],
}

/** For unknown types, returns texts about an absence. */
export const feedbacksOf = (type: string) => feedbacks[type] ?? feedbacks.SERVICE!
