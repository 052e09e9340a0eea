import { createMpUrlScheme, createShortUrl } from '@/core/calls/mall'
import type { ConfigRecord } from '@/core/records/config'
import { contentOf } from '@/core/request/content-of'
import { environment, metadata } from '@/core/services'
import type { Reply } from '@/core/wire'

/** Links that are sent to the customer with a gift or a booking. */
export interface Links {
  coupon: string
  booking: string
}

const bookingTab = encodeURIComponent(JSON.stringify({ tab: 'RESERVATION' }))

/** Returns an empty text after an error, so that the message is sent without a link. */
const getLink = (asked: Promise<Reply<string>>) => asked.then(reply => contentOf(reply) ?? '').catch(() => '')

/**
 * Creates two links, which are the same for all customers. They open the customer's coupons and bookings in the merchant's mini program or,
 * if the merchant has none, on its web pages.
 */
export async function createLinks(): Promise<Links> {
  const base = environment.h5BaseURL
  const { shopModule = [] } = await metadata.get(['shopModule']).catch(() => ({ shopModule: [] }))
  const hasMiniProgram = (shopModule as (ConfigRecord & { status?: string })[]).some(
    ({ no, status }) => no === 'MINIPRO_BASE' && status === 'NORMAL',
  )
  const [coupon, booking] = await Promise.all(
    hasMiniProgram
      ? [
          getLink(createMpUrlScheme({ h5Url: `${base}?`, path: 'pagesB/couponPage/index' })),
          getLink(createMpUrlScheme({ h5Url: `${base}?`, query: bookingTab })),
        ]
      : [
          getLink(createShortUrl({ url: `${base}pagesB/couponPage/index/?${merchantQuery()}` })),
          getLink(createShortUrl({ url: `${base}?${merchantQuery()}&query=${bookingTab}` })),
        ],
  )
  return { coupon, booking }
}

const merchantQuery = () => `env=${environment.getEnvFunc()}&mid=${metadata.getMerchantId()}`
