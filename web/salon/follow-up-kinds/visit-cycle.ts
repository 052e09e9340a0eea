import { formatTime } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import { daysUntilTodo, type TodoKind } from './todo-kind'

/** Kind of to-do: the customer will probably come soon, judging by the usual time between visits. */
export const visitCycleTodo: TodoKind<{ consumeTime?: EpochMs }> = {
  isSystem: true,
  summarize: (todo, { consumeTime }) => (consumeTime ? `到店周期：${daysUntilTodo(todo, consumeTime)}天` : ''),
  explain(todo, { consumeTime }, name) {
    if (!consumeTime) return ''
    const days = daysUntilTodo(todo, consumeTime)
    return `顾客${name}上次到店时间为${formatTime(consumeTime)}，距今已有${days}天，根据为顾客设置的${days}天到店周期，预测近期顾客可能到店消费。因为顾客的消费是有一定的周期的，我们建议在顾客消费周期到来之前，提前预约顾客。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
  },
}
