import { phaseTags } from '../customers/phases'
import { listHelpers } from '../salon/bill-lines'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { cardTypes, discountRules, goods, packs, propertyTypes, services } from './catalogue'
import { forms } from './forms'
import { body } from './organisation'
import { logTemplates } from './log-templates'
import { mallItems } from './mall'

/** Limits below which a member counts as about to be lost: the card's balance, and the number of remaining uses of courses. */
export const danger = { ltBalance: 50_000, ltTimes: 3 }

const classify = [
  ['STAGE', 'POTENTIAL', '潜在客', '潜', '#9AA3B2', '建档后还没有到店消费'],
  ['STAGE', 'TRIAL', '体验客', '体', '#5B98FA', '只购买过体验项目'],
  ['STAGE', 'MEMBER', '会员', '会', '#F2994A', ''],
  ['STAGE', 'DANGER', '临界会员', '临', '#E5484D', ''],
  ['VALUE', 'VALUE_A', 'A类客', 'A', '#8E6BD8', '年消费两万元以上'],
  ['VALUE', 'VALUE_B', 'B类客', 'B', '#5BC8A8', '年消费五千元以上'],
  ['VALUE', 'VALUE_C', 'C类客', 'C', '#7B8794', '其余到店顾客'],
  ['SKIN', 'SKIN_DRY', '干性肌肤', '干', '#4FB3BF', '洗脸后紧绷'],
  ['SKIN', 'SKIN_OILY', '油性肌肤', '油', '#D4A72C', '午后明显出油'],
  ['SKIN', 'SKIN_SENSITIVE', '敏感肌', '敏', '#E87A90', '易泛红、刺痛'],
].map(([typeCode, code, name, shortName, color, remark]) => ({
  typeCode,
  code,
  name,
  shortName,
  color,
  type: typeCode === 'STAGE' ? 'DEFAULT' : 'MANUAL',
  rules: { remark },
  rulesList: code === 'DANGER' ? [danger] : remark ? [{ remark }] : [],
}))

type ActionTypeRow = [code: string, name: string, shortName: string]

const ownActionTypes: ActionTypeRow[] = [
  ['REVISIT', '护理后回访', '回访'],
  ['GREETING', '祝福问候', '问候'],
]

const systemActionTypes: ActionTypeRow[] = [
  ['CALL', '电话', '电话'],
  ['SMS', '短信', '短信'],
  ['SERVICE_CYCLE', '到店周期提醒', '周期'],
  ['SERVICE_WARN', '长时间未到店', '未到'],
  ['SERVICE_DANGER', '超长时间未到店', '久未'],
  ['RIGHTS', '剩余权益低', '权益'],
  ['BIRTH', '生日祝福', '生日'],
  ['RIGHTS_REMIND', '权益即将到期', '到期'],
  ['ITEM_CYCLE', '项目回访', '项目'],
  ['GOODS_PURCHASE_CYCLE', '产品回访', '产品'],
  ['GRADE_REMIND', '等级到期提醒', '等级'],
  ['CONSULT_UNCOMPLETED', '咨询未成交', '咨询'],
  ['CONSUME', '购买', '购买'],
  ['SERVICE', '到店', '到店'],
  ['ASSESSMENT', '服务评价', '评价'],
  ['RESERVATION', '预约', '预约'],
]

/**
 * Icons of to-do types; `web/core/records/action.ts` lists the possible ones. Types without an icon are displayed with their short name.
 */
const actionIcons: Record<string, string | undefined> = {
  CALL: 'case_icondianhua',
  SMS: 'case_iconduanxin',
  BIRTH: 'case_iconshengri',
  SERVICE: 'case_icondaodianjilu',
  CONSUME: 'case_iconxiaofeijilu',
}

const createActionTypes = (rows: ActionTypeRow[], isDefault: 'Y' | 'N') =>
  rows.map(([code, name, shortName]) => ({ code, name, shortName, isDefault, icon: actionIcons[code] }))

const actionType = [...createActionTypes(systemActionTypes, 'Y'), ...createActionTypes(ownActionTypes, 'N')]

const createTag = (typeCode: string, code: string, name: string) => ({ typeCode, code, name })

export const tags = [
  createTag('HABIT', 'WEEKEND', '周末到店'),
  createTag('HABIT', 'EVENING', '下班后到店'),
  createTag('HABIT', 'QUIET', '喜欢安静'),
  createTag('HABIT', 'PARKING', '需要停车'),
  createTag('CARE', 'LIGHT_TOUCH', '力度要轻'),
  createTag('CARE', 'NO_ESSENTIAL_OIL', '不用精油'),
  createTag('CARE', 'NO_FRAGRANCE', '不喜香味'),
  createTag('CARE', 'POST_SURGERY', '术后恢复'),
  createTag('INTEREST', 'ANTI_AGING', '想做抗衰'),
  createTag('INTEREST', 'WHITENING', '想做美白'),
  createTag('INTEREST', 'HAIR_REMOVAL', '想做脱毛'),
]

/** Customer tags that only the department for body treatments (养生部) of 徐汇店 uses. */
export const bodyTags = [
  createTag('STRAIN', 'NECK', '肩颈紧张'),
  createTag('STRAIN', 'BACK', '腰背酸痛'),
  createTag('STRAIN', 'SLEEP', '睡眠不好'),
]

export const sources = [
  { code: 'WALK_IN', name: '自然进店' },
  { code: 'INVITE', name: '转介绍' },
  { code: 'REVIEW_SITE', name: '点评平台' },
  { code: 'SHORT_VIDEO', name: '短视频' },
  { code: 'EVENT', name: '商场活动' },
]

export const paymentTypes = [
  { code: 'WECHAT', name: '微信支付' },
  { code: 'ALIPAY', name: '支付宝' },
  { code: 'BANK', name: '银行卡' },
  { code: 'CASH', name: '现金' },
] as const

const kpiType = [
  ['CASH', '现金'],
  ['CONSUME', '消耗'],
  ['CARD', '划卡'],
  ['CUSTOMER_COUNT', '客数'],
  ['CUSTOMER_TIMES', '客次'],
  ['CUSTOMER_DEVELOP', '拓客'],
  ['CUSTOMER_HOLD', '留客'],
  ['PROPERTY_COUNT', '项目数'],
].map(([code, name]) => ({ code, name }))

/** Creates items of a report that contain the employee's result for these KPIs. */
const figures = (...codes: string[]) =>
  codes.map(code => ({ type: 'kpi', title: kpiType.find(kpi => kpi.code === code)!.name, required: false, code }))
const text = (title: string, required = true) => ({ type: 'text', title, required, tooltip: '请输入', lineNum: 'many' })

const userReport = [
  {
    id: 1,
    type: 'DAY',
    title: '日报',
    content: [...figures('CASH', 'CONSUME', 'CUSTOMER_TIMES'), text('今天做得好的'), text('明天的安排')],
  },
  {
    id: 2,
    type: 'WEEK',
    title: '周报',
    content: [...figures('CASH', 'CARD', 'CONSUME', 'CUSTOMER_COUNT'), text('本周总结'), text('需要的支持', false)],
  },
  {
    id: 3,
    type: 'MONTH',
    title: '月报',
    content: [...figures('CASH', 'CARD', 'CONSUME', 'CUSTOMER_COUNT', 'CUSTOMER_HOLD'), text('目标完成情况'), text('下月计划')],
  },
  {
    id: 4,
    type: 'DAY',
    title: '服务日报',
    content: [
      ...figures('CUSTOMER_COUNT'),
      { type: 'kpi', title: '本月现金', required: false, code: 'CASH', codeType: 'MONTH' },
      { type: 'number', title: '回访人数', required: true },
      { type: 'radio', title: '今天的状态', required: true, options: ['很好', '一般', '需要帮助'] },
      { type: 'checkbox', title: '完成的工作', required: false, options: ['回访', '整理产品', '练习手法'] },
      { type: 'date', title: '下次培训', required: false, format: 'day' },
      { type: 'date', title: '下班时间', required: false, format: 'time' },
      { type: 'date', title: '下次例会', required: false, format: 'minute' },
      { type: 'img', title: '现场照片', required: false },
      text('备注', false),
    ],
  },
]

const reservationConfig = [
  { id: 1, startTime: '10:00', endTime: '21:00', reservationTimeMode: 15, enableReservationOutShift: 'N' },
  { id: 2, startTime: '10:00', endTime: '22:00', reservationTimeMode: 30, enableReservationOutShift: 'Y' },
]

/** Colours of bookings on the board, by their state. Shops without colours of their own have those in `web/salon/booking/status.ts`. */
export const bookingColors = {
  normalColor: '#FE6C6C',
  consultColor: '#F2A33A',
  billColor: '#71D187',
  settledColor: '#538FFF',
  expiredColor: '#E0E0E0',
}

type Model = { no?: string; code?: string; id?: unknown }

/**
 * Returns the merchant's configuration. It contains three schemes: one for all shops, one that changes the opening hours of the last
 * shop, and one that gives a department of the first shop its own tags.
 */
export function createModels(salon: Omit<Salon, 'metadata'>) {
  const lastShop = salon.shops[salon.shops.length - 1]!
  const models = {
    merchantInterConfig: { countryCode: 'CN', mobileCode: '0086', isLimitMobile: 'Y' },
    merchant: [{ id: salon.id, name: salon.name, brandName: salon.name, enableRegion: 'N' }],
    shop: salon.shops,
    service: services,
    goods,
    pack: packs,
    propertyUnit: [
      { no: 'TIMES', name: '次' },
      { no: 'PIECE', name: '件' },
      { no: 'BOX', name: '盒' },
    ],
    propertyType: propertyTypes,
    cardType: cardTypes,
    room: salon.rooms,
    department: salon.departments,
    position: salon.positions,
    billRemark: [],
    paymentType: paymentTypes,
    user: salon.staff,
    userConfig: [],
    userLevel: salon.levels,
    userGroup: salon.groups,
    report: [],
    reportKpi: [],
    classifyType: [
      { code: 'STAGE', name: '会员阶段', type: 'DEFAULT' },
      { code: 'VALUE', name: '价值分类', type: 'MANUAL' },
      { code: 'SKIN', name: '肤质', type: 'MANUAL' },
    ],
    classify,
    tagType: [
      { code: 'INTEREST', name: '感兴趣的项目' },
      { code: 'HABIT', name: '到店习惯' },
      { code: 'CARE', name: '护理偏好' },
      { code: 'STRAIN', name: '身体状况' },
    ],
    tag: [...tags, ...bodyTags, ...phaseTags],
    source: sources,
    actionType,
    customerConfig: [],
    queryConfig: [],
    logTpl: logTemplates,
    customerRemark: [
      { id: 1, remark: '提醒顾客预约下次护理' },
      { id: 2, remark: '了解护理后的皮肤感受' },
      { id: 3, remark: '介绍本月会员活动' },
    ],
    cashierConfig: [],
    reservationConfig,
    reservationUserConfig: [],
    reservationPropertyConfig: [],
    reservationProperty: services.map(service => ({ id: service.id, propertyId: service.id, newDuration: service.minutes / 15 })),
    role: [],
    merchantConfig: [{ writeOffType: 'SUBTRACT_COUPON', isMobileUnvisable: 'N', educationalCooperation: 'Y' }],
    kpiType,
    shopModule: salon.shops.map(shop => ({ shopId: shop.id, no: 'MINIPRO_BASE', status: 'NORMAL' })),
    propertyDiscountRule: discountRules,
    propertyDiscountRuleScheme: [
      { id: 1, shopIdList: salon.shops.map(({ id }) => id), ruleList: [{ cardTypeId: 502, discountRuleId: 1 }] },
    ],
    profileSet: forms,
    mallItem: mallItems,
    userRankingConfig: {
      userRankingConfigs: kpiType.map(({ code }) => ({ kpiType: code, enableRanking: 'Y', enableBlend: 'N', enableHideValues: 'N' })),
      enableAllRanking: 'Y',
      enableUserCheck: 'N',
      enableManageCheck: 'Y',
    },
    userReport,
    // The list of helpers is calculated at each request of the app, like `user`. It contains the employees who have helped in other
    // shops in the last half year.
    helpUser: { toJSON: () => listHelpers(salon.bills.where(({ submitTime }) => submitTime >= midnight(Date.now(), -183))) },
    thdPaymentConfig: [{ id: 1, channel: 'DVN', status: 'NORMAL' }],
    serviceAssessments: { evaluationMode: 'SCORE', ext: [{ txtMap: ['满意', '一般', '不满意'] }] },
    customerInvitationConfig: { isEnableQueryAll: 'Y' },
    userManageConfig: [{ id: 1, enableReadLog: 'Y', enableEditLog: 'Y' }],
    wechatConfig: { mpInfo: { appId: 'demo-mini-program' } },
    customerGlobalConfig: [{ customerGrade: { isEnable: 'Y' }, viewTotalCash: 'N' }],
    customerGradeConfig: cardTypes.map(({ no, name }) => ({ no, name: `${name}会员`, status: 'NORMAL' })),
    authorityApproval: [],
    stockConfig: [{ expireDays: 30 }],
  }

  const keysOf = (list: readonly Model[]) => list.map(item => item.no ?? item.code ?? item.id)
  const scoped = [
    'service',
    'goods',
    'pack',
    'cardType',
    'classifyType',
    'source',
    'actionType',
    'logTpl',
    'kpiType',
    'profileSet',
    'userReport',
    'userManageConfig',
    'reservationProperty',
  ] as const

  return {
    ...models,
    scheme: [
      {
        id: 1,
        isDefault: 'Y',
        dataset: {
          ...Object.fromEntries(scoped.map(name => [name, keysOf(models[name])])),
          tagType: ['INTEREST', 'HABIT', 'CARE'],
          reservationConfig: [1],
        },
        shopBinding: [],
        departmentBinding: {},
      },
      { id: 2, isDefault: 'N', dataset: { reservationConfig: [2], profileSet: [1] }, shopBinding: [lastShop.id], departmentBinding: {} },
      {
        id: 3,
        isDefault: 'N',
        dataset: { tagType: ['STRAIN', 'HABIT'] },
        shopBinding: [],
        departmentBinding: { [salon.shops[0]!.id]: [body] },
      },
    ],
  }
}
