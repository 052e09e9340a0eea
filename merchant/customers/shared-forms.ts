import { randomBytes } from 'node:crypto'
import type { SharedProfile } from '@/core/records/profile'
import type { EpochMs, Id } from '@/core/wire'
import { found, Refusal } from '../replies'
import type { Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day } from '../salon/time'
import { merchantForms, readForm } from './profile-forms'

/** Form that an employee has shared with a customer. Without a customer, the form is an example: it can be opened but not saved. */
interface Share {
  salon: Salon
  formId: Id
  customerId?: Id
  createUser: { id: Id; name: string }
  until: EpochMs
  /** Ids (see `clientOf`) of the devices that have opened the form with its code. Only these devices can fill it in. */
  clients: Set<string>
  pictures: number
}

/** Number of pictures that can be uploaded each time a shared form is opened. */
const maxPictures = 30

export type SharedForms = ReturnType<typeof createSharedForms>

/** Creates the store of shared forms, which customers open with a code and fill in without an account. */
export function createSharedForms() {
  const shares = new Map<string, Share>()
  const openedBy = (client: string) =>
    [...shares.values()].filter(({ clients, customerId, until }) => clients.has(client) && customerId && until > Date.now())

  return {
    /** Stores a shared form, and returns a code with which it can be opened for 24 hours. */
    share(about: Pick<Share, 'salon' | 'formId' | 'customerId' | 'createUser'>): string {
      const code = randomBytes(12).toString('hex')
      shares.set(code, { ...about, until: Date.now() + day, clients: new Set(), pictures: 0 })
      return code
    },

    /**
     * Returns the form with this code, and allows the device (`client`) to fill it in. Returns `undefined` if the code is unknown or has
     * expired, or if the customer is invalid.
     */
    open(code: string, client: string): SharedProfile | undefined {
      const share = shares.get(code)
      if (!share || share.until < Date.now()) return undefined
      const { salon, formId, customerId, createUser } = share
      const form = found(merchantForms(salon).find(({ id }) => id === formId))
      const customer = salon.customers.get(customerId!)
      if (customer?.isInvalid === 'Y') return undefined
      share.clients.add(client)
      share.pictures = maxPictures
      const about = { merchantId: salon.id, createUser, profileSetIdList: [formId] }
      return customer
        ? { ...fillCustomerData(readForm(salon, customer, form), customer, salon), ...about, customer: toSharedCustomer(customer) }
        : { ...fillCustomerData(form), ...about }
    },

    findCustomer(client: string, merchantId: unknown, customerId: unknown, formId: unknown): { salon: Salon; customer: Customer } {
      const share = openedBy(client).find(
        each => each.salon.id === Number(merchantId) && each.customerId === Number(customerId) && each.formId === Number(formId),
      )
      if (!share) throw new Refusal('AUTHORITY_FAIL', '二维码已失效，请重新扫码')
      return { salon: share.salon, customer: found(share.salon.customers.get(share.customerId!)) }
    },

    /**
     * Counts an uploaded picture towards the limit of the shared form, and returns the id of the form's customer. Refuses the request if
     * the device has opened no form, if the form's code has expired, or if `maxPictures` pictures have been uploaded since the form was
     * last opened on any device.
     */
    countPicture(client: string, merchantId: unknown) {
      const share = openedBy(client).find(({ salon, pictures }) => salon.id === Number(merchantId) && pictures > 0)
      if (!share) throw new Refusal('AUTHORITY_FAIL', '二维码已失效，请重新扫码')
      share.pictures -= 1
      return { customerId: share.customerId! }
    },
  }
}

/** Returns the customer's data that a shared form may contain. Anyone with the form's code can read this data. */
const toSharedCustomer = ({ id, name, shopId, gender }: Customer) => ({ id, name, shopId, gender })

/**
 * Returns the form with the customer's name, shop, employees and so on filled in, because the customer's phone can't load them. In an
 * example, which has no customer, they stay empty.
 */
function fillCustomerData<Form extends SharedProfile | ReturnType<typeof readForm>>(form: Form, customer?: Customer, salon?: Salon): Form {
  const joinEmployeeNames = (position: string) => {
    const nos = (customer?.users ?? []).filter(({ positionNo }) => positionNo === position).map(({ no }) => no)
    return salon?.staff
      .where(({ shopId, no }) => shopId === customer?.shopId && nos.includes(no))
      .map(({ name }) => name)
      .join('、')
  }
  const facts: Record<string, () => string | undefined> = {
    name: () => customer?.name,
    age: () => (customer?.birthYear && String(new Date().getFullYear() - customer.birthYear)) || undefined,
    mobile: () => customer?.mobile.replace(/^(\d{3})\d{4}/, '$1****'),
    shopName: () => salon?.shops.find(({ id }) => id === customer?.shopId)?.name,
    firstUsers: () => joinEmployeeNames('FIRST'),
    secondUsers: () => joinEmployeeNames('SECOND'),
  }
  const itemList = form.itemList?.map(item =>
    item.type !== 'CUSTOMER_ATTRIBUTE'
      ? item
      : {
          ...item,
          options: item.options?.map(option => ({ ...option, value: facts[option.value!]?.() ?? '' })),
        },
  )
  return { ...form, itemList }
}
