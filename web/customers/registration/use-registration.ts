import { computed, ref, shallowRef, watch } from 'vue'
import { confirm } from '@/core/back/modal'
import { checkCustomerMobile, checkInvalidCustomer, createCustomer, searchCustomers } from '@/core/calls/customers'
import { failureText } from '@/core/format/failure-text'
import type { Models } from '@/core/metadata/models'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { Customer } from '@/core/records/customer'
import type { SignedInUser } from '@/core/records/staff'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useDraft } from '@/kit/cures/use-draft'
import { useLatest } from '@/kit/cures/use-latest'
import { whileLoading } from '@/kit/cures/while-loading'
import { mobileQuestions } from '@/salon/customer-fields/checks'
import { assignData } from '@/salon/staff-assignment/staff-groups'
import { creationOf, findMistake, type NewCustomer } from './new-customer'

const models = ['source', 'department', 'user', 'position', 'merchantInterConfig', 'customerInvitationConfig'] as const

interface Options {
  shopId: Id
  name?: string
  /** Asks what becomes of a customer with this number who was given up: she is taken back, or registered anew. */
  askAboutInvalid: (customer: Customer) => Promise<'restored' | 'anew' | undefined>
  done: (customer: Customer) => void
}

/** Registers a customer; what is typed stays until the server has taken it, and it takes her once. */
export function useRegistration({ shopId, name = '', askAboutInvalid, done }: Options) {
  const config = shallowRef<Models<(typeof models)[number]>>({})
  const me = shallowRef<SignedInUser>({})
  const { draft, isChanged, keep, mayLeave } = useDraft((): NewCustomer => ({
    name, mobile: '', no: '', gender: 'F', departmentNo: '', sourceCode: '', users: [], remark: '',
  }))
  const departments = computed(() => (config.value.department ?? []).filter(each => Number(each.shopId) === shopId))
  const sources = shallowRef<{ code?: string; name: string }[]>([])
  const staff = computed(() => (shopId > 0 ? assignData(config.value, shopId, me.value, draft.value.departmentNo || undefined) : []))

  async function start() {
    ;[config.value, me.value] = await Promise.all([metadata.get(models), metadata.getUser()])
    sources.value = config.value.source ?? []
    const isUntouched = !isChanged()
    const { managerRole, no = '' } = me.value
    const mine = staff.value.find(({ positionNo }) => positionNo === managerRole)?.staff.some(each => each.no === no)
    if (mine) draft.value.users = [{ positionNo: managerRole as 'FIRST' | 'SECOND', no }]
    if (departments.value.length === 1) draft.value.departmentNo = departments.value[0]!.no
    if (isUntouched) keep()
  }
  const { failure, load } = useLatest(start)
  void load()

  /** Departments may have sources of their own. */
  watch(() => draft.value.departmentNo, async no => {
    if (!no) return
    const scoped = await metadata.get(['source'], { shops: [], departments: { [shopId]: [no] } }).catch(() => undefined)
    if (!scoped || no !== draft.value.departmentNo) return
    sources.value = pickSchemeItems('source', scoped)
    if (!sources.value.some(({ code }) => code === draft.value.sourceCode)) draft.value.sourceCode = ''
  })

  /** The number that somebody who was given up has, and whom she doesn't want back. */
  let anewWith = ''
  const saving = ref(false)

  /** Whether her number may be given to her; whoever says no has heard why. */
  async function mayHaveMobile(mobile: string) {
    const reply = await whileLoading(checkCustomerMobile({ mobile, shopId: shopId > 0 ? shopId : null }))
    if (reply.code === 'SUCCESS') return true
    const question = mobileQuestions[reply.code]
    if (question) return confirm({ title: '提示', content: question })
    message.error(failureText(reply, reply.code === 'ADD_CUSTOMER_MOBILE_EXISTS' ? '该手机号码已经被使用' : undefined))
    return false
  }

  /** Her number, while the server has not answered whether it has registered her. */
  let unanswered = ''

  /** She may be there although the answer was lost: then nobody else has her number. */
  async function findRegistered({ mobile, name }: NewCustomer) {
    if (unanswered !== mobile) return undefined
    const inShop = shopId > 0 && { shopIds: [shopId] }
    const { content } = await whileLoading(
      searchCustomers({ ...inShop, queryParam: mobile, pageNum: 1, pageSize: 20, sceneForm: 'regMember' }))
    return content?.find(each => each.mobile === mobile && each.name === name.trim())
  }

  async function register() {
    // What was checked is what is sent, even if she types on.
    const typed = { ...draft.value }
    const { mobile } = typed
    const registered = await findRegistered(typed)
    if (registered) return registered
    if (anewWith !== mobile) {
      const { code, content } = await whileLoading(checkInvalidCustomer({ mobile, shopId: shopId > 0 ? shopId : null }))
      const answer = code === 'SUCCESS' && content?.id ? await askAboutInvalid(content) : 'anew'
      if (answer === 'restored') return content!
      if (!answer) return
      anewWith = mobile
    }
    if (!(await mayHaveMobile(mobile))) return
    unanswered = mobile
    const reply = await whileLoading(createCustomer(creationOf(typed, shopId, me.value)))
    const isRefused = reply.code && reply.code !== 'SUCCESS'
    const made = isRefused ? undefined : (reply.content ?? (await findRegistered(typed)))
    if (made || isRefused) unanswered = ''
    if (made) return made
    throw reply
  }

  async function save() {
    const mistake = findMistake(draft.value, departments.value.length > 0)
    if (mistake) return message.error(mistake)
    if (saving.value) return
    saving.value = true
    try {
      const customer = await register()
      if (!customer) return
      keep()
      message.showToast({ title: '操作成功！', icon: 'success' })
      done(customer)
    } catch (reason) {
      message.error(failureText(reason))
    } finally {
      saving.value = false
    }
  }

  return {
    draft, config, me, departments, sources, staff, saving, save, mayLeave,
    /** Why there is nothing to choose from. */
    failure,
    load,
    isChinese: computed(() => config.value.merchantInterConfig?.countryCode === 'CN'),
    /** Whether everybody may have brought her, or only those known to bring others. */
    anyoneInvites: computed(() =>
      (config.value.customerInvitationConfig as { isEnableQueryAll?: string } | undefined)?.isEnableQueryAll === 'Y'),
  }
}
