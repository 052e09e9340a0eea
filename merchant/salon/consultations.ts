import type { EpochMs } from '@/core/wire'
import { services } from './catalogue'
import type { Random } from './random'
import type { Consultation, Customer } from './records'
import type { Salon } from './salon'
import { day, dayStamp, hour, midnight } from './time'

const conditions = ['对抗衰项目感兴趣，担心恢复期', '预算有限，想先体验一次', '想和家人商量后再决定']

/** A consultation of the last days that ended without a purchase. */
export function createConsultation(salon: Salon, customer: Customer, random: Random, now: EpochMs): Consultation {
  const createTs = midnight(now, -random.between(2, 6)) + 14 * hour
  const adviser = salon.staff.where(each => each.shopId === customer.shopId && each.no === customer.distributionUserNo)[0]
  const [wanted, other] = [random.pick(services), random.pick(services)]
  const name = ({ name }: { name: string }) => ({ item: [{ name }] })
  return salon.consultations.add({
    consultNo: `ZX${dayStamp(createTs)}${String(salon.consultations.size + 1).padStart(3, '0')}`,
    createTs,
    createUser: { name: adviser.name },
    customerId: customer.id,
    shopId: customer.shopId!,
    consult: { userId: adviser.id, userName: adviser.name },
    propertyList: [{
      ...name(wanted), status: 'FAILED', count: 10, unitPrice: wanted.price, amount: wanted.price * 10, isUnLimitTimes: 'N',
    }],
    intentionPropertyList: [name(wanted)],
    recommendedPropertyList: [name(other)],
    latentPropertyList: [],
    consultCondition: random.pick(conditions),
    imgs: [],
    nextFllowTime: createTs + 7 * day,
    formItems: [{ id: 1, type: 'TEXT', title: '顾客的顾虑', content: [random.pick(conditions)] }],
  })
}
