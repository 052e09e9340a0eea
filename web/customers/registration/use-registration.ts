import { computed, shallowRef, watch } from 'vue'
import { usePageConfirm } from '@/runtime/confirm'
import { checkCustomerMobile, checkInvalidCustomer, createCustomer, searchCustomers } from '@/core/calls/customers'
import { failureText } from '@/core/format/failure-text'
import type { Models } from '@/core/metadata/models'
import { pickSchemeItems } from '@/core/metadata/scope'
import { useModel } from '@/core/metadata/use-model'
import type { Customer } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { SignedInUser } from '@/core/records/staff'
import { message, metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { whileSaving } from '@/kit/requests/while-loading'
import { mobileQuestions } from '@/salon/customer-fields/checks'
import { departmentsOfShop } from '@/salon/shop-config/read-scheme'
import { listAssignableStaff } from '@/salon/staff-assignment/staff-groups'
import { findMistake, createCustomerDraft, toCreationRequest, type NewCustomer } from './new-customer'

const models = ['source', 'department', 'user', 'position', 'merchantInterConfig', 'customerInvitationConfig'] as const

interface Options {
  shopId?: Id
  name?: string
  mobile?: string
  askAboutInvalid: (customer: Customer) => Promise<'restored' | 'anew' | undefined>
  onRegistered: (customer: Customer) => void
  /** Called as soon as the server has registered the customer, even if the user has left the form by then. */
  onCreated?: (customer: Customer) => unknown
}

export function useRegistration({ shopId, name = '', mobile: startMobile = '', askAboutInvalid, onRegistered, onCreated }: Options) {
  const confirm = usePageConfirm()
  const config = shallowRef<Models<(typeof models)[number]>>({})
  const me = shallowRef<SignedInUser>({})

  const { draft, isChanged, markSaved, save, saving, confirmLeave } = useForm({
    start: () => createCustomerDraft(name, startMobile),
    validate: input => findMistake(input, departments.value.length > 0),
    async send(input, signal) {
      const reply = await register(input, signal)
      if (reply && reply.code === 'SUCCESS') onCreated?.(reply.content)
      return reply
    },
    onSaved({ content }, { mobile }) {
      // Shows no message if the user only opens the customer of an earlier registration, because nothing was saved then.
      if (mobile !== unansweredMobile) message.showToast({ title: '操作成功！', icon: 'success' })
      onRegistered(content)
    },
  })
  const departments = computed(() => useModel('department').value.filter(each => Number(each.shopId) === shopId))
  const sources = shallowRef<{ code?: string; name: string }[]>([])
  const staff = computed(() => (shopId ? listAssignableStaff(config.value, shopId, me.value, draft.value.departmentNo || undefined) : []))

  /**
   * Loads the data for the form. Then preselects the department (the shop's only one, or else the user's) and the employee (the user, if
   * offered), but keeps choices that were already made.
   */
  async function prepareForm() {
    ;[config.value, me.value] = await Promise.all([metadata.get(models), metadata.getUser()])
    sources.value = config.value.source ?? []
    const isUntouched = !isChanged()
    const { managerRole, no = '', departmentNo } = me.value
    const own = departments.value.length === 1 ? departments.value[0] : departments.value.find(each => each.no === departmentNo)
    draft.value.departmentNo ||= own?.no ?? ''
    const isOffered = staff.value.find(({ positionNo }) => positionNo === managerRole)?.staff.some(each => each.no === no)
    if (isOffered && !draft.value.users.length) draft.value.users = [{ positionNo: managerRole as 'FIRST' | 'SECOND', no }]
    if (isUntouched) markSaved()
  }
  const { failure, load } = useLatest(prepareForm)
  void load()

  // Loads the customer sources again when the department changes, because departments can have their own sources.
  watch(
    () => draft.value.departmentNo,
    async no => {
      if (!no) return
      const scoped = await metadata.get(['source'], { shops: [], departments: departmentsOfShop(shopId, [no]) }).catch(() => undefined)
      if (!scoped || no !== draft.value.departmentNo) return
      sources.value = pickSchemeItems('source', scoped)
      if (!sources.value.some(({ code }) => code === draft.value.sourceCode)) draft.value.sourceCode = ''
    },
  )

  async function checkMobile(mobile: string, signal: AbortSignal) {
    const reply = await whileSaving(checkCustomerMobile({ mobile, shopId: shopId ?? null }))
    if (signal.aborted) return false
    if (reply.code === 'SUCCESS') return true
    const question = mobileQuestions[reply.code]
    if (question) return confirm({ title: '提示', content: question })
    message.error(failureText(reply, reply.code === 'ADD_CUSTOMER_MOBILE_EXISTS' ? '该手机号码已经被使用' : undefined))
    return false
  }

  /** Mobile number of a new customer whose registration got no answer. */
  let unansweredMobile = ''
  /**
   * Offers to open the customer who already has this mobile number, probably because of the registration that got no answer. Resolves with
   * `undefined` if there is no such customer, and with `false` if the user declines.
   */
  async function offerRegistered(mobile: string, signal: AbortSignal): Promise<Reply<Customer> | false | undefined> {
    const search = searchCustomers({ queryParam: mobile, shopIds: shopId ? [shopId] : undefined, pageNum: 1, pageSize: 1 })
    const [customer] = contentOf(await whileSaving(search))
    if (!customer || signal.aborted) return undefined
    const content = `该手机号码已经被使用，可能是刚才新增的顾客：${customer.name}`
    return (await confirm({ title: '提示', content, confirmText: '查看' })) && { code: 'SUCCESS', content: customer }
  }

  /** The mobile number for which the user has already decided not to restore an invalid customer. The question isn't asked again for it. */
  let numberToReuse = ''

  /**
   * Registers the customer. If there is an invalid customer with the same mobile number, the user can restore this customer instead; the
   * reply then contains the restored customer.
   */
  async function register(input: NewCustomer, signal: AbortSignal): Promise<Reply<Customer> | false> {
    const { mobile } = input
    const registered = mobile === unansweredMobile ? await offerRegistered(mobile, signal) : undefined
    if (registered !== undefined || signal.aborted) return registered ?? false
    if (numberToReuse !== mobile) {
      const { code, content } = await whileSaving(checkInvalidCustomer({ mobile, shopId: shopId ?? null }))
      if (signal.aborted) return false
      const answer = code === 'SUCCESS' && content?.id ? await askAboutInvalid(content) : 'anew'
      if (answer === 'restored') return { code: 'SUCCESS', content: content! }
      if (!answer) return false
      numberToReuse = mobile
    }
    if (!(await checkMobile(mobile, signal)) || signal.aborted) return false
    unansweredMobile = mobile
    const reply = await whileSaving(createCustomer(toCreationRequest(input, shopId, me.value)))
    unansweredMobile = ''
    return reply
  }

  return {
    draft,
    config,
    me,
    departments,
    sources,
    staff,
    saving,
    save,
    confirmLeave,
    failure,
    load,
    isChinese: computed(() => config.value.merchantInterConfig?.countryCode === 'CN'),
    /** Whether any customer can be chosen as inviter, or only customers who are marked as inviters. */
    anyoneInvites: computed(
      () => (config.value.customerInvitationConfig as { isEnableQueryAll?: string } | undefined)?.isEnableQueryAll === 'Y',
    ),
  }
}
