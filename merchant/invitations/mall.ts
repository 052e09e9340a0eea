import type { LiveRoom, PromotedItem } from '@/invitations/records/promotion'
import { goods, services } from '../config/catalogue'
import type { Salon } from '../salon/salon'
import { take } from '../salon/table'
import { midnight } from '../salon/time'

const marketing: Record<string, string> = { '玻尿酸补水面膜（5片）': 'GROUP_BUYING', '轻透防晒乳 50ml': 'RUSH', 深层补水护理: 'INVITE' }
const sold = [...goods, ...services.filter(({ typeNo }) => typeNo === 'FACE').slice(0, 4)]

/** Share of the normal price that customers pay in the online mall. */
const mallPrice = 0.85
/** Share of the normal price that an employee earns when a customer buys a product through a poster. */
const commission = 0.08

export const mallItems: PromotedItem[] = sold.map(({ id, no, name, price }, index) => ({
  id,
  name,
  images: [`mall/item/${no}.jpg`],
  price: Math.round((price * mallPrice) / 100) * 100,
  originalPrice: price,
  marketingType: marketing[name],
  userProfit: index === sold.length - 1 ? 0 : Math.round((price * commission) / 100) * 100,
}))

export const listLiveRooms = ({ staff }: Salon, now = Date.now()): LiveRoom[] => {
  const [anchor, other] = take(
    staff.where(({ levels }) => levels.length > 0),
    2,
  )
  return [
    {
      no: 'L1',
      title: '周三护肤课：换季怎么补水',
      shareImage: 'mall/live/skincare.jpg',
      anchor: { name: anchor.name, avatar: anchor.avatar },
      timeType: 'REPEAT',
      timeRepeatDay: 'Wednesday',
      timeHhmmStart: '20:00',
      timeHhmmEnd: 2,
    },
    {
      no: 'L2',
      title: '会员专场',
      anchor: { name: other.name, avatar: other.avatar },
      timeType: 'FIXED',
      timeFixDayStart: midnight(now, 2),
      timeFixDayEnd: midnight(now, 4),
      timeHhmmStart: '19:30',
      timeHhmmEnd: 3,
    },
  ]
}
