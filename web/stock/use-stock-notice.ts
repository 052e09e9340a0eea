import { computed } from 'vue'
import { getStockDetail, getTransferStockBill } from './calls/stock'
import { getNow } from '@/core/format/clock'
import { daysAgo, formatTime, readTime } from '@/core/format/dates'
import { moneyAdd, moneyMultiply } from '@/core/format/money'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import type { TableColumn } from '@/kit/table/columns'
import { money } from '@/core/format/amounts'
import type { StockNotice } from './pages'

export interface Fact {
  label: string
  value?: string | number
  tone?: 'warn' | 'bad'
}

interface NoticeContent {
  values: Record<string, string | number | Omit<Fact, 'label'>>
  rows: object[]
}

const productColumns: TableColumn[] = [
  { title: '产品编码', key: 'no', width: 70 },
  { title: '产品名称', key: 'name', minWidth: 96, fixed: true },
  { title: '产品类别', key: 'type', width: 74 },
]
/**
 * Columns of a transfer bill. Their widths leave the price partly visible at the edge of a phone, so that users notice that the table
 * scrolls.
 */
const transferColumns: TableColumn[] = [
  ...productColumns,
  { title: '要货数量', key: 'num', width: 80, align: 'right' },
  { title: '单价', key: 'price', width: 72, align: 'right' },
  { title: '小计', key: 'subtotal', width: 100, align: 'right' },
]
const expiryColumns: TableColumn[] = [...productColumns, { title: '剩余数量', key: 'quantity', width: 76, align: 'right' }]

const transferLabels = ['要货门店：', '申请人:', '单号:', '申请时间：', '合计数量：', '合计金额：', '备注：']
const expiryLabels = ['门店:', '过期数量:', '有效期:', '过期时间:']

/**
 * Returns functions that look up the names of shops and product types. `shopName` returns `missing` for an unknown shop, but "--" if the
 * server has never sent the shops.
 */
async function loadNames() {
  const { shop, propertyType = [] } = await metadata.get(['shop', 'propertyType'])
  const types = propertyType.filter(({ type, status }) => type === 'GOODS' && status === 'NORMAL')
  return {
    shopName: (id: Id | undefined, missing = '--') => (shop ? (shop.find(each => each.id === id)?.name ?? missing) : '--'),
    typeName: (no?: string) => types.find(type => type.no === no)?.name || '--',
  }
}

const sumOf = (values: (number | undefined)[]) => moneyAdd(0, ...values.map(value => value ?? 0))

async function loadTransfer(id: Id): Promise<NoticeContent> {
  const [{ shopName, typeName }, reply] = await Promise.all([loadNames(), getTransferStockBill(id)])
  const { detailList, shopId, shopUserName, no, submitTs, shopRemark } = contentOf(reply)
  return {
    values: {
      '要货门店：': shopName(shopId),
      '申请人:': shopUserName || '--',
      '单号:': no || '--',
      '申请时间：': formatTime(submitTs, 'YYYY-MM-DD HH:mm'),
      '合计数量：': sumOf(detailList.map(({ num }) => num)),
      '合计金额：': money(sumOf(detailList.map(({ amount }) => amount))),
      '备注：': shopRemark || '--',
    },
    rows: detailList.map(({ property, num, unitPrice }) => ({
      no: property.no || '--',
      name: property.name || '--',
      type: typeName(property.typeNo),
      num: num ?? '--',
      price: money(unitPrice),
      subtotal: money(num === undefined || unitPrice === undefined ? undefined : moneyMultiply(unitPrice, num)),
    })),
  }
}

/**
 * Describes when products expire, such as "2天后过期" (tomorrow, because today counts) or "已过期3天". If products expire today, `code` decides:
 * "1天后过期" for `STOCK_EXPIRING`, otherwise "已过期0天".
 */
export function describeExpiry({ code, invalidTime }: StockNotice, now: EpochMs, expireDays = 30): Omit<Fact, 'label'> {
  if (!readTime(invalidTime)) return { value: '--' }
  const since = daysAgo(invalidTime, now)
  const days = Math.abs(since)
  const isAhead = code === 'STOCK_EXPIRING' && since <= 0
  return {
    value: isAhead ? `${days + 1}天后过期` : `已过期${days}天`,
    tone: days >= expireDays ? undefined : isAhead ? 'warn' : 'bad',
  }
}

async function loadExpiry(notice: StockNotice): Promise<NoticeContent> {
  const { shopId, invalidTime } = notice
  const [{ shopName, typeName }, reply, { stockConfig }] = await Promise.all([
    loadNames(),
    getStockDetail({ optType: 'invalidTime', shopId, invalidTime }),
    metadata.get(['stockConfig']),
  ])
  const entries = contentOf(reply) ?? []
  return {
    values: {
      '门店:': shopName(shopId, '总部'),
      '过期数量:': entries.length,
      '有效期:': formatTime(invalidTime),
      '过期时间:': describeExpiry(notice, getNow(), stockConfig?.[0]?.expireDays),
    },
    rows: entries.map(({ propertyNo, propertyName, typeNo, quantity }) => ({
      no: propertyNo || '--',
      name: propertyName || '--',
      type: typeName(typeNo),
      quantity: quantity ?? '--',
    })),
  }
}

/** Loads the transfer bill or the expiring products that a notification is about, as facts and as rows of a table. */
export function useStockNotice(notice: StockNotice) {
  const isExpiry = notice.code === 'STOCK_EXPIRING' || notice.code === 'STOCK_EXPIRED'
  const { answer, failure, loading, load } = useLatest(async () => {
    if (isExpiry) return loadExpiry(notice)
    return notice.id ? loadTransfer(notice.id) : undefined
  })
  void load()

  const facts = computed(() =>
    (isExpiry ? expiryLabels : transferLabels).map((label): Fact => {
      const value = answer.value?.values[label]
      return typeof value === 'object' ? { label, ...value } : { label, value }
    }),
  )
  const rows = computed(() => answer.value?.rows ?? [])
  return { facts, rows, columns: isExpiry ? expiryColumns : transferColumns, failure, loading, load }
}
