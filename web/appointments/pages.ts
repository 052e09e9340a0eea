import type { Booking, BookingCreation } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readJson, readOneOf, readPreview, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'
import type { StatusColors } from '@/salon/booking/status'

/** The time and employee that a new booking starts with. */
export interface BookingProposal {
  appointment: { startTime: EpochMs; endTime: EpochMs; shopId?: Id; user?: Partial<StaffUser> | null }
  shopId?: Id
  /** The employees to choose from; by default all who can be booked in the shop. */
  userList?: StaffUser[]
  /** If it is made from a chat: the customer's WeChat, a link for the customer, and the salon's account. */
  toWxId?: string
  schemeUrl?: string
  shopWechatId?: Id | string
}

/** The result of the pages that make a booking. */
export type Booked = BookingCreation & { id: Id; initLoad: true; operationType: 'add' }

declare module '@/core/router/pages' {
  interface Pages {
    /** With "toTime", the board opens on the day of `reservationTime`. */
    appointment: { params: { shopId?: Id; optType?: 'toTime'; reservationTime?: EpochMs } }
    /** Without a proposal, the next free time is proposed. */
    selectMember: { params: { shopId?: Id; addApointparams?: BookingProposal }; answer: Booked }
    createAppointment: {
      params: { customer: { id: Id }; shopId?: Id; addApointparams?: BookingProposal }
      answer: Booked
    }
    appointmentInfo: {
      params: {
        /** What is known of the booking beside its id lets the page load everything at once. */
        appoint: Pick<Booking, 'id'> & Partial<Pick<Booking, 'shopId' | 'customerId' | 'status'>>
        color?: StatusColors
        /** `false` opens the booking read-only. */
        editAuth?: boolean
      }
    }
  }
}

const readStatus = readOneOf('NORMAL', 'CONSULT', 'BILL', 'SETTLED', 'EXPIRED', 'CANCEL')

export const appointmentPages = {
  appointment: { load: () => import('./board/appointment.vue'), reads: { shopId: readId, optType: readOneOf('toTime'), reservationTime: readTimestamp } },
  selectMember: { load: () => import('./select-member/select-member.vue'), reads: { shopId: readId, addApointparams: readJson } },
  createAppointment: {
    load: () => import('./create/create-appointment.vue'),
    reads: { customer: readPreview({ id: readId }), shopId: readId, addApointparams: readJson },
    needs: ['customer'],
  },
  appointmentInfo: {
    load: () => import('./info/appointment-info.vue'),
    reads: {
      appoint: readPreview({ id: readId, shopId: readId, customerId: readId, status: readStatus }),
      color: readJson,
      editAuth: readFlag,
    },
    needs: ['appoint'],
  },
} satisfies PageEntries
