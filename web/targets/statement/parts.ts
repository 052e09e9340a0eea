import type { PartName } from '../records/statement'

interface SplitKpi {
  title: string
  parts: Partial<Record<PartName, string>>
  explanations: [name: string, text: string][]
}

const sales = { cashCardPur: '开卡', cashCardRec: '充值', cashGoods: '卖品', cashService: '项目' }

export const splitKpis = {
  cash: {
    title: '现金业绩',
    parts: sales,
    explanations: [
      ['项目', '顾客使用现金类支付购买项目的业绩'],
      ['卖品', '顾客使用现金类支付购买卖品的业绩'],
      ['开卡', '顾客使用现金类支付方式开卡业绩'],
      ['充值', '顾客使用现金类支付方式充值业绩'],
    ],
  },
  card: {
    title: '划卡业绩',
    parts: { cardGoods: '卖品', cardService: '项目' },
    explanations: [
      ['卖品', '顾客使用现金类支付购买卖品的业绩'],
      ['项目', '顾客使用现金类支付购买项目的业绩'],
    ],
  },
  commissionFee: {
    title: '提成',
    parts: sales,
    explanations: [
      ['项目', '员工销售项目、套餐获得的提成'],
      ['卖品', '员工销售卖品获得的提成'],
      ['开卡', '员工因顾客开卡而获得的提成'],
      ['充值', '员工因顾客充值而获得的提成'],
    ],
  },
  goods: {
    title: '卖品业绩',
    parts: { bonus: '卖品划赠金业绩', card: '卖品划卡金业绩', cash: '卖品现金业绩', other: '卖品其他支付方式业绩' },
    explanations: [
      ['卖品现金业绩', '顾客使用现金类支付购买卖品的业绩'],
      ['卖品划卡金业绩', '顾客使用卡金支付购买卖品的业绩'],
      ['卖品划赠金业绩', '顾客使用赠金支付购买卖品的业绩'],
      ['卖品其他支付方式业绩', '顾客使用其他支付方式购买卖品的业绩'],
    ],
  },
} as const satisfies Record<string, SplitKpi>

export type SplitKey = keyof typeof splitKpis
export const isSplit = (key: string): key is SplitKey => Object.hasOwn(splitKpis, key)
