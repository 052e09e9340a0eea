/** Names for the changes of cards, debts and points. Other types have no name. */

type Names = Record<string, string | undefined>

export const debtMarks: Names = {
  SERVICE: '消耗',
  PURCHASE: '购买',
  IN: '换入',
  OUT: '换出',
  EDIT: '手动修改',
  INIT: '期初导入',
  CARD_PURCHASE: '开卡',
  CARD_RECHARGE: '充值',
}

/** All other types are repayments. */
export const repaymentNames: Names = { CLEAR_DEBT: '抹欠款', TRANSFER: '欠款转移' }

export const cardMarks: Names = {
  CONSUME: '消费',
  CARD_PURCHASE: '开卡',
  CARD_RECHARGE: '充值',
  EDIT: '手动修改',
  CLEAR_DEBT: '手动修改',
  INIT: '期初导入',
  MALL_CONSUME: '商城消费',
  MALL_RECHARGE: '商城充值',
  MALL_PURCHASE: '商城购买',
  MALL_BONUS: '商城赠送',
  REPAYMENT: '还款',
  TRANSFER_IN: '转入',
  TRANSFER_OUT: '转出',
  DELETED: '删除卡',
  RESUME: '恢复卡',
  UP_CARD_TYPE: '升级卡',
  CARD_OUT: '转出',
  CARD_IN: '转入',
  DELETE_CUSTOMER: '设为无效客',
  RESUME_CUSTOMER: '恢复无效客',
  MALL_PRESENT: '商城购买',
  GRADE_RIGHTS_CHANGE: '权益升降级',
  GRADE_RIGHTS: '权益赠送',
}

export const pointNames: Names = {
  PURCHASE: '购买项目/卖品',
  CARD_PURCHASE: '开卡',
  CARD_RECHARGE: '充值',
  SERVICE: '线下抵扣',
  MALL_SERVICE: '积分兑换商品',
  FREE_PRESENT: '领取礼包',
  BUY_PRESENT: '购买礼包',
  BONUS: '手动赠送',
  WRITEOFF: '手动核销',
  POINT_CLEAR: '系统清零',
  CASH_ITEM: '购买项目-现金',
  CARD_ITEM: '购买项目-卡金',
  CASH_GOODS: '购买卖品-现金',
  CARD_GOODS: '购买卖品-卡金',
  SERVICE_GET: '消耗项目',
  CARD_PURCHASE_CONFIG: '开卡',
  CARD_RECHARGE_CONFIG: '充值',
  BONUS_MALL: '商城赠送',
  CASH_MALL: '商城消费-现金',
  CARD_MALL: '商城消费-卡金',
  CASH_AND_CARD_MALL: '商城消费-卡金、现金',
  MALL_ITEMS: '商城购买项目',
  MALL_GOODS: '商城购买卖品',
  CASHIER_CONSUME: '到店',
  MALL_RESERVATION: '自主预约到店',
  SHARE_ITEM: '分享商品链接',
  SHARE_USER: '分享员工链接',
  MALL_SERVICE_USE: '积分兑换商品',
  INIT: '期初录入',
  SERVICE_CARD_GET: '消耗项目-卡金',
  SERVICE_CASH_GET: '消耗项目-现金',
  SIGN_IN: '每日签到',
}
