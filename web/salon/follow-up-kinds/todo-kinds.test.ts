import { expect, test } from 'vitest'
import { onlyPermissions } from '@/core/metadata/test-permissions'
import type { CustomerAction } from '@/core/records/action'
import { provideStandIns, readAlways } from '@/core/test-services'
import { getTodoData } from './todo-kind'
import { summarizeTodo, todoKindOf } from './todo-kinds'

const at = (day: string) => +new Date(`${day}T10:00:00`)
/**
 * Type 1 matches the metadata below and is named "金卡会员卡"; type 2 has no match there and is just
 * "会员卡".
 */
const card = (cardTypeId: number) => ({ cardTypeId, invalidTime: at('2026-07-01') })
/**
 * Every metadata read returns this one list, whatever is asked for. The permission lets the
 * explanation of `GRADE_REMIND` include the amount.
 */
const metadata = { read: readAlways([{ id: 1, name: '金卡' }]), getPermissions: () => onlyPermissions('seeCustomerTotals') }
provideStandIns({ metadata })

function explain(type: string, ext?: object | string) {
  // The fixed dates are the basis of the expected day counts: `days` 30 leads back to 2026-05-01,
  // and a use on 05-22 is 10 days ago.
  const todo = { type, ext, createTs: at('2026-06-01'), actionTime: at('2026-06-01') } as CustomerAction
  // A kind without `explain` gives an empty string, so the rows can expect `/^$/`.
  return todoKindOf(todo).explain?.(todo, getTodoData(todo), '林') ?? ''
}

// Columns: type, `ext` and a pattern for the explanation. One `ext` is JSON text, which must work
// like an object. In the row with coupons, three cards and two coupons make 5 benefits, of which
// the first three are named.
test.each<[string, object | string | undefined, RegExp]>([
  ['SERVICE_WARN', { days: 30 }, /^顾客林上次到店时间为2026-05-01，距今已经31天未到店了.*的长时间未到店/],
  ['SERVICE_DANGER', '{"days":0}', /^顾客林上次到店时间为2026-05-31，距今已经1天.*的超长时间未到店/],
  ['SERVICE_CYCLE', { consumeTime: at('2026-05-22') }, /时间为2026-05-22，距今已有10天，根据为顾客设置的10天到店周期/],
  ['SERVICE_CYCLE', undefined, /^$/],
  ['RIGHTS', { customerAmount: 0, customerPropertyTimes: 0 }, /^截止今日，顾客林已无剩余权益。/],
  ['RIGHTS', { customerAmount: 850, customerPropertyTimes: 3 }, /剩余权益为：卡金余额¥8\.5，项目余次3，根据/],
  ['BIRTH', undefined, /^顾客林生日为06-01，/],
  [
    'RIGHTS_REMIND',
    { coupons: [{ couponName: 'a' }, { couponName: 'b' }], card: [card(1), card(1), card(2)] },
    /权益：金卡会员卡，金卡会员卡，会员卡等5项权益到期时间为2026-07-01，/,
  ],
  [
    'CONSULT_UNCOMPLETED',
    { createTs: at('2026-05-30'), consult: { propertyList: [{ item: [{ name: '补水' }, { name: '美白' }], count: 2 }, { item: [] }] } },
    /在2026-05-30进店咨询补水、美白\*2未成交/,
  ],
  ['GRADE_REMIND', { amount: 12345, amountType: 'CONSUME_AMOUNT' }, /的累计消耗为123\.45元，消耗金额未达到/],
  ['CALL', { days: 3 }, /^$/],
])('%s of %j', (type, ext, text) => expect(explain(type, ext)).toMatch(text))

test('the amount a customer has spent is hidden from users without the permission', () => {
  provideStandIns({ metadata: { ...metadata, getPermissions: () => onlyPermissions() } })
  // The sentence must stay whole without the amount: "为123.45元，消耗" disappears between "消耗" and
  // "金额".
  expect(explain('GRADE_REMIND', { amount: 12345, amountType: 'CONSUME_AMOUNT' })).toContain('顾客林的累计消耗金额未达到')
})

/**
 * Makes one entry with an item for each character: "AB" gives the items A and B, which share the
 * count. An empty string gives an entry without items, which the list line must leave out.
 */
const line = (names: string, more: object = {}) => ({ item: [...names].map(name => ({ name })), ...more })

// Columns: type, fields merged into the to-do, and the list line. For `SERVICE_WARN`, 31 days
// before 2024-03-10 is 02-08, because February has 29 days that year. A count of 0 reads as
// unlimited, and a card in a purchase shows neither count nor price. `CALL` and `REVISIT` show the
// remark, or "--" if it is empty.
test.each<[string, object, string]>([
  ['RIGHTS', { ext: { customerAmount: 12345, customerPropertyTimes: 3 } }, '卡金余额：123.45元，项目余次：3次'],
  ['RIGHTS', { ext: { customerAmount: 0, customerPropertyTimes: 0 } }, '无剩余权益'],
  ['SERVICE_WARN', { createTs: at('2024-03-10'), ext: '{"days":30}' }, '最后一次到店：2024.02.08（30天前）'],
  ['BIRTH', {}, '生日：2026.06.01（阴历）'],
  ['ITEM_CYCLE', { serialTimes: 2, ext: { items: [line('A')] } }, '回访项目：A（项目回访第2次回访）'],
  ['GOODS_PURCHASE_CYCLE', { ext: { items: [line('A', { times: 2 })] } }, '回访产品：A*2'],
  ['GRADE_REMIND', { ext: { endTime: at('2026-06-30') } }, '当前会员等级：--；升降级时间：2026.07.01'],
  [
    'SERVICE',
    { ext: { items: [line('AB', { times: 2, itemType: 'BONUS' }), line('C', { times: 0, itemType: 'NORMAL' }), line('', { times: 3 })] } },
    'A、B*2(赠)、C*不限次(普)',
  ],
  ['CONSUME', { ext: { items: [line('C', { itemType: 'CARD' }), line('A', { times: 1, amount: 12800 })] } }, 'C、A*1¥128'],
  [
    'RIGHTS_REMIND',
    {
      ext: {
        propertys: [{ property: [{ name: 'P' }], times: 2 }, { property: [{ name: 'Q' }, { name: 'R' }] }],
        packages: [{ packageName: 'K' }],
      },
    },
    '到期权益：P项目*2+，Q、R项目+，K套餐',
  ],
  [
    'CONSULT_UNCOMPLETED',
    { ext: { consult: { propertyList: [line('A', { count: 2 }), line('BC', { isUnLimitTimes: 'Y' })] } } },
    '咨询项目：A*2，B、C*不限次',
  ],
  ['CALL', { remark: ['问候'] }, '问候'],
  ['REVISIT', { remark: [] }, '--'],
])('a list describes %s %j as "%s"', (type, more, text) =>
  expect(summarizeTodo({ type, actionTime: at('2026-06-01'), ...more } as CustomerAction, { birthType: 'L' })).toBe(text),
)
