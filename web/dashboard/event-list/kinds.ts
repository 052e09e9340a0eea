import type { EventListQuery } from '@/core/calls/events'
import type { EventType } from '@/core/records/event'

type Order = Pick<EventListQuery, 'orderCloums' | 'orderSorts'>
interface Sort extends Order {
  text: string
}

const sort = (text: string, orderCloums: Order['orderCloums'], orderSorts: Order['orderSorts']): Sort => ({ text, orderCloums, orderSorts })

const common = [sort('跟进时间从近到远', 'f.create_ts', 'desc'), sort('跟进时间从远到近', 'f.create_ts', 'asc')]

interface KindOfList {
  type: EventType
  /** What the list is for. */
  hint: string
  /** Of those that the server has finished by itself, behind their number. */
  finished?: string
  sorts: Sort[]
}

/** What the page says of each kind of events, by the number the home page opens it with. */
export const kindsOfList: Record<string, KindOfList> = {
  1: {
    type: 'SERVICE',
    hint: '长时间未到店事件中，记录了已经长时间未到店的顾客，你需要努力跟进这些顾客啦~ 你可以在事件详情中记录与顾客的沟通反馈，以便更好的服务顾客哦。',
    finished: '位顾客已到店，系统已为您自动完成该事件',
    sorts: [...common, sort('上次到店时间从近到远', 'e.last_service_time', 'desc'), sort('上次到店时间从远到近', 'e.last_service_time', 'asc')],
  },
  2: {
    type: 'BIRTH',
    hint: '最近过生日事件中, 记录了顾客的生日信息， 在顾客生日到来之前关怀顾客能给顾客更好的体验！你可以在事件详情中记录与顾客的沟通反馈， 以便更好的服务顾客哦。',
    finished: '位顾客生日已过期，系统已为您自动完成该事件',
    sorts: [...common, sort('生日升序排列', 'e.birth_day', 'asc'), sort('生日降序排列', 'e.birth_day', 'desc')],
  },
  3: {
    type: 'RIGHTS',
    hint: '剩余权益低事件中，记录了剩余权益不足的顾客，你需要努力跟进这些顾客，促进他们的升单转化啦！你可以在事件详情中记录与顾客的沟通反馈，以便更好的服务顾客哦。',
    finished: '位顾客已充值，不符合剩余权益低条件，系统已为您自动完成该事件',
    sorts: common,
  },
  4: {
    type: 'RIGHTS_REMIND',
    hint: '权益即将到期事件中，记录了权益即将到期的顾客，请你及时跟进这些顾客，提醒顾客到店消费~你可以在事件详情中记录与顾客的沟通反馈，以便更好地服务顾客哦。',
    finished: '位顾客权益已到期或使用即将到期权益，系统已为您自动完成该事件',
    sorts: [...common, sort('到期时间从近到远', 'e.rights_invalid_time', 'asc'), sort('到期时间从远到近', 'e.rights_invalid_time', 'desc')],
  },
  5: {
    type: 'ASSESSMENT',
    hint: '服务评价事件中, 记录了服务后点评差评的顾客，你需要对这些顾客/服务员工做回访啦~你可以在事件详情中记录与顾客、员工的沟通反馈，以便更好的服务顾客哦',
    sorts: common,
  },
  6: {
    type: 'GRADE_REMIND',
    hint: '会员等级即将到期事件中, 记录了会员等级即将到期却未升级的顾客，请你及时跟进这些顾客，提醒顾客在到期前升级~你可以在事件详情中记录与顾客的沟通反馈，以便更好地服务顾客哦。',
    sorts: common,
  },
}
