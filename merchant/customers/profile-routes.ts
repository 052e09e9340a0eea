import type { getCustomerProfile, saveCustomerProfile, saveSharedProfile } from '@/core/calls/customers'
import { profileAnswers, sharedAnswers, type ProfileAnswer } from '@/core/records/profile'
import { parseIds, type Routes } from '../api'
import { clientOf } from '../http'
import { merchantForms, readForm, saveAnswers } from './profile-forms'
import { ok, Refusal } from '../replies'
import { refuseUnless } from '../sign-in/roles'

function parseSentAnswers(answers: unknown): Partial<ProfileAnswer>[] {
  if (Array.isArray(answers) && answers.length && answers.every(each => each && typeof each === 'object')) return answers
  throw new Refusal('INVALID_PARAMS', '请先填写档案')
}

export const profileRoutes: Routes = ({ forStaff, forAnyone }, { sharedForms, sockets }) => {
  forStaff<typeof getCustomerProfile>('GET /customer/{merchantId}/profile/:customerId', ({ salon, me, params, query, customer }) => {
    refuseUnless(me, 'seeCustomerProfiles')
    const owner = customer(params.customerId)
    const wanted = parseIds(query.profileSetIdList)
    return ok(wanted.flatMap(id => merchantForms(salon).filter(form => form.id === id)).map(form => readForm(salon, owner, form)))
  })

  forStaff<typeof saveCustomerProfile>(
    'POST /customer/{merchantId}/profile/:customerId',
    profileAnswers,
    ({ salon, me, params, body, customer, announceChange }) => {
      refuseUnless(me, 'editCustomerProfiles')
      const owner = customer(params.customerId)
      saveAnswers(salon, owner, parseSentAnswers(body), 'N')
      announceChange('PROFILE', owner.shopId)
      return ok(null, { message: '保存成功' })
    },
  )

  forAnyone<typeof saveSharedProfile>('POST /customer/{merchantId}/mp_profile/:customerId', sharedAnswers, ({ params, body, request }) => {
    const { salon, customer } = sharedForms.findCustomer(clientOf(request), params.merchantId, params.customerId, body.profileSetId)
    const answers = parseSentAnswers(body.itemList)
    if (answers.some(({ profileSetId }) => profileSetId !== body.profileSetId)) throw new Refusal('INVALID_PARAMS', '参数校验失败')
    saveAnswers(salon, customer, answers, 'Y')
    sockets.announceChange({ merchantId: salon.id, shopId: customer.shopId, type: 'PROFILE' })
    return ok(null, { message: '保存成功' })
  })
}
