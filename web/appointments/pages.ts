import type { Booking, BookingCreation } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { AreaOpenings, PushOpening } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readJson, readOneOf, readPreview, readTimestamp } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'
import type { StatusColors } from '@/salon/booking/status'

export interface BookingProposal {
  appointment: { startTime: EpochMs; endTime: EpochMs; shopId?: Id; user?: Partial<StaffUser> | null }
  shopId?: Id
  /** The employees to choose from. By default, these are all who can be booked in the shop. */
  userList?: StaffUser[]
  /**
   * Set if the booking is made from a chat. `toWxId` is the customer's WeChat id, `schemeUrl` a link for the customer, and
   * `shopWechatId` the salon's account.
   */
  toWxId?: string
  schemeUrl?: string
  shopWechatId?: Id | string
  /** Called when the booking has been saved, even if the user has left the form before the server's answer. */
  onBooked?: (booking: BookingCreation & { id: Id }) => unknown
}

/** Day and employee of a booking that was created or changed, so that the board can scroll to it. */
export type BookingPlace = Pick<Booking, 'id' | 'startTime' | 'userId'>

/** The new booking, which the pages for making a booking return. */
export type Booked = BookingCreation & { id: Id; initLoad: true; operationType: 'add' }

declare module '@/core/router/pages' {
  interface Pages {
    /** If `optType` is "toTime", the board shows the day of `reservationTime`. */
    appointment: { params: { shopId?: Id; optType?: 'toTime'; reservationTime?: EpochMs } }
    /** Selects the customer of a new booking, and opens its form. */
    selectMember: { params: { shopId: Id; addApointparams?: BookingProposal }; answer: Booked }
    /** If there is no proposal, tomorrow's first slot with the customer's beautician is proposed. */
    createAppointment: {
      params: { customer: { id: Id }; shopId?: Id; addApointparams?: BookingProposal }
      answer: Booked
    }
    appointmentInfo: {
      params: {
        /** The id is sufficient. If the other fields are set, the page opens faster, because it can load everything at the same time. */
        appoint: Pick<Booking, 'id'> & Partial<Pick<Booking, 'shopId' | 'customerId' | 'status'>>
        color?: StatusColors
        /** `false` opens the booking read-only. */
        editAuth?: boolean
      }
      /** Day and employee of the booking after a change. Nothing is returned if the booking was cancelled. */
      answer: BookingPlace
    }
  }
}

const readStatus = readOneOf('NORMAL', 'CONSULT', 'BILL', 'SETTLED', 'EXPIRED', 'CANCEL')

export const appointmentPages = {
  appointment: {
    load: () => import('./board/appointment.vue'),
    reads: { shopId: readId, optType: readOneOf('toTime'), reservationTime: readTimestamp },
  },
  selectMember: {
    load: () => import('./select-member/select-member.vue'),
    reads: { shopId: readId, addApointparams: readJson },
    needs: ['shopId'],
  },
  createAppointment: {
    load: () => import('./create/create-appointment.vue'),
    reads: { customer: readPreview({ id: readId }), shopId: readId, addApointparams: readJson },
    needs: ['customer'],
  },
  appointmentInfo: {
    load: () => import('./booking-detail/appointment-info.vue'),
    reads: {
      appoint: readPreview({ id: readId, shopId: readId, customerId: readId, status: readStatus }),
      color: readJson,
      editAuth: readFlag,
    },
    needs: ['appoint'],
  },
} satisfies PageEntries

const openPushedBooking: PushOpening = ({ ext: { id, reservationId = id } }) =>
  reservationId ? { name: 'appointmentInfo', params: { appoint: { id: reservationId } } } : undefined

export const appointmentOpenings: AreaOpenings = {
  tiles: { reservation: (_, shopId) => ({ name: 'appointment', params: { shopId } }) },
  pushes: {
    RESERVATION_CREATE: openPushedBooking,
    RESERVATION_UPDATE: openPushedBooking,
    RESERVATION_EXPIRED: openPushedBooking,
    RESERVATION_CANCEL: openPushedBooking,
  },
}
