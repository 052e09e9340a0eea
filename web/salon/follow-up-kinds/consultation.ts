/*
 * Describes to-dos about consultations without a sale. The list line and the explanation both get
 * the names of the consulted items from `describeConsultedItems`, each with its own separator
 * between entries.
 */
import { formatTime } from '@/core/format/dates'
import type { EpochMs, Id } from '@/core/wire'
import type { TodoKind } from './todo-kind'

interface Consultation {
  createTs?: EpochMs
  consult?: { id?: Id; propertyList?: { item?: { name?: string }[]; isUnLimitTimes?: string; count?: number }[] }
}

/**
 * Entries without items are dropped first, which is why `item!` holds below. Items of one entry
 * share a count: 补水 and 美白 with `count` 2 give "补水、美白*2". A missing or zero count reads as
 * unlimited, as does the flag "Y".
 */
const describeConsultedItems = ({ consult }: Consultation, separator = '、') =>
  (consult?.propertyList ?? [])
    .filter(({ item }) => item?.length)
    .map(
      ({ item, isUnLimitTimes, count }) =>
        `${item!.map(({ name }) => name).join('、')}*${isUnLimitTimes === 'Y' || !count ? '不限次' : count}`,
    )
    .join(separator)

/** Kind of to-do: the customer came for a consultation and bought nothing. */
export const consultationTodo: TodoKind<Consultation> = {
  isSystem: true,
  isSingle: true,
  links: (_, { consult }) => [{ opens: 'consultation', text: '上次咨询记录', id: consult?.id }],
  summarize: (_, data) => `咨询项目：${describeConsultedItems(data, '，') || '--'}`,
  // An empty `data` gives no text, since the sentence would lack its date and items.
  explain: (_, data, name) =>
    Object.keys(data).length
      ? `顾客${name}在${formatTime(data.createTs, 'YYYY-MM-DD', '')}进店咨询${describeConsultedItems(data)}未成交，根据系统未成交天数配置，达到需要回访的条件。为提高销售转化率，我们建议您及时跟进顾客。在联系顾客进行沟通后，可点击下方[完成该事项]按钮，记录与顾客的沟通情况`
      : '',
}
