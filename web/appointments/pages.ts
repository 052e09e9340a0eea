import type { CustomerDetail } from '@/core/records/customer'
import type { Reservation, ReservationCreation } from '@/core/records/reservation'
import type { StaffUser } from '@/core/records/staff'
import type { PageEntries } from '@/core/router/page-entries'
import type { EpochMs, Id } from '@/core/wire'
import type { StatusColors } from '@/salon/booking/status'

/** When a customer may come, and to whom. */
export interface BookingProposal {
  appointment: { startTime: EpochMs; endTime: EpochMs; shopId?: Id; user?: Partial<StaffUser> | null }
  shopId?: Id
  /** The staff she can be booked with, where whoever proposes knows. */
  userList?: StaffUser[]
  /** From a chat with her: her WeChat, a link for her, and the salon's account that she writes to. */
  toWxId?: string
  schemeUrl?: string
  shopWechatId?: Id | string
}

/** What the page that shows again is told of a new booking. */
export type Booked = ReservationCreation & { id: Id; initLoad: true; operationType: 'add' }

declare module '@/core/router/pages' {
  interface Pages {
    /** The board; "toTime" opens it on a day. */
    appointment: { params: { optType?: string; reservationTime?: EpochMs } }
    /** Without a proposal the next free time is proposed. */
    selectMember: { params: { shopId?: Id; addApointparams?: BookingProposal }; answer: Booked }
    createAppointment: {
      params: { customer: Partial<CustomerDetail> & { id: Id }; shopId?: Id; addApointparams?: BookingProposal }
      answer: Booked
    }
    appointmentInfo: {
      params: {
        appoint: Partial<Reservation> & { id: Id }
        /** Whoever opened it knows its id alone. */
        fromPage?: 'auditReserve' | 'appointmentPush' | 'consultDetail'
        color?: StatusColors
        /** `false` to look at it only. */
        editAuth?: boolean
      }
      answer: { initLoad: true; operationType: 'edit' }
    }
  }
}

/** The shop's day on one board, and its bookings. */
export const appointmentPages: PageEntries = {
  appointment: () => import('./board/appointment.vue'),
  selectMember: () => import('./select-member/select-member.vue'),
  createAppointment: { load: () => import('./create/create-appointment.vue'), needs: ['customer'] },
  appointmentInfo: { load: () => import('./info/appointment-info.vue'), needs: ['appoint'] },
}
