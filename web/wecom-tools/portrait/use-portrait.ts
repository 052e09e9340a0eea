import { computed, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import { getExternalContact, getWeComCustomers, getWeComPortraitConfig } from '@/core/calls/wecom'
import { can } from '@/core/metadata/permissions'
import type { ExternalContact, PortraitSection, WeComContact } from '@/core/records/wecom'
import { contentOf } from '@/core/request/content-of'
import { session } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

const sectionNames: PortraitSection[] = ['isWeRemark', 'isWeTag', 'isQyrTag', 'isQyrProfile', 'isQyrAction', 'isQyrEvent']

interface Found {
  /** `undefined` if the server doesn't know the contact yet. */
  contact?: WeComContact
  profile?: ExternalContact
}

async function findContact(weComCustomerId: string): Promise<Found> {
  const weComUserId = session.wecomUserId()
  const query = { ...(weComUserId && { weComUserId }), weComCustomerId }
  const profile = getExternalContact({ userId: weComCustomerId })
    .then(contentOf)
    .catch(() => undefined)
  const [contact] = contentOf(await getWeComCustomers(query))
  return { contact, profile: await profile }
}

/**
 * Loads a contact (`found`), the linked `customer`, and the merchant's settings (`config`), which determine the visible `sections` together
 * with the user's permissions.
 */
export function usePortrait(contactId: string) {
  const found = useLatest(findContact, { of: ['contact', 'customer'] })
  void found.load(contactId)

  const config = useLatest(() => getWeComPortraitConfig().then(contentOf))
  void config.load()
  const canSee = (name: PortraitSection) => name !== 'isQyrProfile' || can('seeCustomerProfiles')
  const sections = computed(() => {
    const { sorts, ...flags } = config.answer.value ?? {}
    return [...new Set(sorts)].filter(name => sectionNames.includes(name) && flags[name] === 'Y' && canSee(name))
  })

  const customerId = computed(() => found.answer.value?.contact?.qyrCustomerId || undefined)
  const customer = useLatest((id: Id) => getCustomerDetail({ id, statusList: 'NORMAL,DELETE_CUSTOMER' }).then(contentOf), {
    of: ['customer', 'profile'],
  })
  watch(customerId, id => (id ? void customer.load(id) : customer.clear()))

  return { found, config, sections, customerId, customer }
}
