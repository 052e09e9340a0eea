import { isRecord, parseJson, readTexts } from '@/core/json'
import type { CustomerPreview } from '@/core/records/customer'
import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readJson, readNumber, readOneOf, readPreview, readText, type Reader } from '@/core/router/readers'
import type { Texts } from '@/core/wire'
import type { JournalOpening } from '@/service-logs'

/** The customer whom the page shows, and what it opens first. */
export interface OpenedCustomer extends CustomerPreview, JournalOpening {
  /** Code of the tab to open (`DetailPlace`). */
  selectTab?: number
  /** "file" opens the customer's profile. */
  fromType?: string
}

declare module '@/core/router/pages' {
  interface Pages {
    memberDetail: {
      params: {
        customerMessage?: OpenedCustomer
        /** "portrayal" if the page is opened beside a chat in WeCom. `weComCustomerId` is then the id of the chat's contact. */
        from?: string
        weComCustomerId?: string
      }
    }
  }
}

const readFields = readPreview<OpenedCustomer>({
  id: readId,
  shopId: readId,
  gender: readOneOf('F', 'M'),
  stage: readOneOf('POTENTIAL', 'TRIAL', 'MEMBER', 'DANGER'),
  users: readJson,
  tags: readJson,
  remark: given => readTexts(given as Texts),
  isInvalid: readOneOf('Y', 'N'),
  lastServiceTime: readNumber,
  lastServiceBillId: readId,
  consumeTotal: readNumber,
  selectTab: readNumber,
  logId: readId,
  openAddJournal: readFlag,
  consumeTime: given => (Array.isArray(given) ? given.map(Number) : readText(given)),
})

/** Push notifications have the customer's id in `customerId`, because their `id` can belong to another record. */
const readCustomer: Reader<OpenedCustomer> = given => {
  const record = parseJson(given) ?? given
  return readFields(isRecord(record) && record.customerId ? { ...record, id: record.customerId } : record)
}

export const customerDetailPages = {
  memberDetail: { load: () => import('./member-detail.vue'), reads: { customerMessage: readCustomer } },
  profile: () => import('./profile/profile-page.vue'),
} satisfies PageEntries
