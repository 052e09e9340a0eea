import type { getCustomerProfile, saveCustomerProfile, saveSharedProfile } from '@/core/calls/customers'
import type { ProfileAnswer } from '@/core/records/profile'
import { formsOf, readForm, saveAnswers } from '../archive'
import { ids, type Routes } from '../api'
import { ok, Refusal } from '../replies'
import { refuseUnless } from '../sign-in/roles'

function readList(answers: unknown): Partial<ProfileAnswer>[] {
  if (Array.isArray(answers) && answers.length && answers.every(each => each && typeof each === 'object')) return answers
  throw new Refusal('INVALID_PARAMS', '请先填写档案')
}

/** The forms of a customer's file, filled in by staff or by herself. */
export const profileRoutes: Routes = ({ forStaff, forAnyone }, { sharedForms }) => {
  forStaff<typeof getCustomerProfile>('GET /customer/{merchantId}/profile/:customerId', ({ salon, params, query, customer }) => {
    const hers = customer(params.customerId)
    const wanted = ids(query.profileSetIdList)
    return ok(wanted.flatMap(id => formsOf(salon).filter(form => form.id === id)).map(form => readForm(salon, hers, form)))
  })

  forStaff<typeof saveCustomerProfile>('POST /customer/{merchantId}/profile/:customerId', ({ salon, me, params, body, customer }) => {
    refuseUnless(me, 'GK123')
    saveAnswers(salon, customer(params.customerId), readList(body), 'N')
    return ok(null, { message: '保存成功' })
  })

  forAnyone<typeof saveSharedProfile>('POST /customer/{merchantId}/mp_profile/:customerId', ({ params, body }) => {
    const { salon, customer } = sharedForms.whose(params.merchantId, params.customerId, body.profileSetId)
    const answers = readList(body.itemList)
    if (answers.some(({ profileSetId }) => profileSetId !== body.profileSetId)) throw new Refusal('INVALID_PARAMS', '参数校验失败')
    saveAnswers(salon, customer, answers, 'Y')
    return ok(null, { message: '保存成功' })
  })
}
