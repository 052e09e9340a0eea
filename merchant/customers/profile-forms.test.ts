// @vitest-environment node
import { expect, test } from 'vitest'
import type { ProfileAnswer, ProfileItem, ProfileSet, SharedProfile } from '@/core/records/profile'
import { lanxin } from '../demo/people'
import { firstOf, take } from '../salon/table'
import { beautician, openTestServer } from '../test-server'

const { app, backend, ask, send } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const [customer, another] = take(
  salon.customers.where(each => each.shopId === 11 && each.distributionSubUserNo === '201' && each.isInvalid === 'N'),
  2,
)
const path = `/customer/${lanxin}`
const read = async () => firstOf((await ask<ProfileSet[]>(beautician, `GET ${path}/profile/${customer.id}?profileSetIdList=3`)).content)

const answers = (itemList: ProfileItem[], contents: Record<string, ProfileAnswer['content']>) =>
  itemList
    .filter(({ type }) => contents[type])
    .map(({ profileItemId, type }) => ({ profileSetId: 3, profileItemId, type, content: contents[type], isScan: 'N' }))
const signed = { TEXT_INPUT: [{ id: 1, name: '王琳' }], DATE_TIME: ['2026-03-01 10:30'], SIGN: ['http://127.0.0.1:1/upload/1001/a-b.png'] }

test.each([
  ['what is required is missing', { TEXT_INPUT: signed.TEXT_INPUT, DATE_TIME: signed.DATE_TIME }],
  ['a picture from elsewhere', { ...signed, SIGN: ['http://elsewhere.example/pixel.gif?who=1'] }],
  ['a blank that is none', { ...signed, TEXT_INPUT: [{ id: 0, name: '王琳' }] }],
  ['a date that is none', { ...signed, DATE_TIME: ['明天'] }],
])('refused, and nothing is kept: %s', async (_, contents) => {
  const { itemList } = await read()
  expect((await ask(beautician, `POST ${path}/profile/${customer.id}`, answers(itemList!, contents))).code).toBe('INVALID_PARAMS')
  expect((await read()).lastUpdateTs).toBeUndefined()
})

test('a customer can fill in the form of a code, and reaches nothing else', async () => {
  const share = (customerId?: number) => backend.sharedForms.share({ salon, formId: 3, customerId, createUser: { id: 1, name: '苏晚晴' } })
  const code = share(customer.id)
  const { itemList } = await read()
  const save = (customerId: number, profileSetId = 3) =>
    send(`POST ${path}/mp_profile/${customerId}`, {
      body: { customerId, merchantId: lanxin, profileSetId, itemList: answers(itemList!, signed) },
    })
  const upload = async (bytes: string) => {
    const form = new FormData()
    form.append('files', new Blob([Buffer.from(bytes, 'hex')]), 'sign.png')
    const request = new Request('http://localhost/', { method: 'POST', body: form })
    const headers = { 'content-type': request.headers.get('content-type')! }
    const url = `/api/file/${lanxin}/mp_uploads`
    return (await app.inject({ method: 'POST', url, headers, payload: Buffer.from(await request.arrayBuffer()) })).json().code
  }
  const png = '89504e470d0a1a0a0000000d49484452'

  // The form can't be filled in before it was opened with its code.
  expect([(await save(customer.id)).code, await upload(png)]).toEqual(['AUTHORITY_FAIL', 'AUTHORITY_FAIL'])
  const { content } = await send<SharedProfile>(`GET /mall/-1/mp_qr_code/${code}`)
  expect(content).toMatchObject({ id: 3, merchantId: lanxin, customer: { id: customer.id, name: customer.name } })
  expect(content.customer).not.toHaveProperty('mobile')
  expect([await upload(png), await upload('3c7376673e')]).toEqual(['SUCCESS', 'INVALID_PARAMS'])
  expect([(await save(another.id)).code, (await save(customer.id, 1)).code]).toEqual(['AUTHORITY_FAIL', 'AUTHORITY_FAIL'])
  // Another client has the same ids, but not the code.
  const payload = { customerId: customer.id, merchantId: lanxin, profileSetId: 3, itemList: answers(itemList!, signed) }
  const headers = { 'user-agent': 'another browser' }
  const foreign = await app.inject({ method: 'POST', url: `/api${path}/mp_profile/${customer.id}`, headers, payload })
  expect(foreign.json().code).toBe('AUTHORITY_FAIL')
  expect((await save(customer.id)).code).toBe('SUCCESS')
  expect((await read()).itemList!.find(({ type }) => type === 'SIGN')!.content).toEqual(['upload/1001/a-b.png'])

  const example = await send<SharedProfile>(`GET /mall/-1/mp_qr_code/${share()}`)
  expect(example.content.customer).toBeUndefined()
  expect((await send('GET /mall/-1/mp_qr_code/unknown')).code).toBe('NOT_FOUND')
})
