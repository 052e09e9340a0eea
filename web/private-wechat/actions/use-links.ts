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

/** Empty after an error; the message is then sent without a link. */
const linkOf = (asked: Promise<Reply<string>>) => asked.then(reply => contentOf(reply) ?? '').catch(() => '')

/** Creates the links to the merchant's mini program or, without one, to its web pages. */
export async function makeLinks(): Promise<Links> {
  const base = environment.h5BaseURL
  const { shopModule = [] } = await metadata.get(['shopModule']).catch(() => ({ shopModule: [] }))
  const hasMiniProgram = (shopModule as (ConfigRecord & { status?: string })[]).some(({ no, status }) => no === 'MINIPRO_BASE' && status === 'NORMAL')
  const [coupon, booking] = await Promise.all(hasMiniProgram
    ? [
        linkOf(createMpUrlScheme({ h5Url: `${base}?`, path: 'pagesB/couponPage/index' })),
        linkOf(createMpUrlScheme({ h5Url: `${base}?`, query: bookingTab })),
      ]
    : [
        linkOf(createShortUrl({ url: `${base}pagesB/couponPage/index/?${place()}` })),
        linkOf(createShortUrl({ url: `${base}?${place()}&query=${bookingTab}` })),
      ])
  return { coupon, booking }
}

const place = () => `env=${environment.getEnvFunc()}&mid=${metadata.getMerchantId()}`
