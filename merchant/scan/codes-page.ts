import type { FastifyInstance } from 'fastify'
import { encodeQR } from 'qr'
import { createEntranceCode } from '../attendance/entrance-code'
import type { Backend } from '../backend'
import { offers, sellCoupon, type Offer } from '../group-coupons/platform'
import { lanxin } from '../demo/people'
import { found, ok } from '../replies'
import { goods } from '../config/catalogue'
import { firstOf } from '../salon/table'
import { escape, plainPage } from '../simulated-wecom/page'

interface ShownCode {
  title: string
  text: string
  note?: string
  /** Id of the device that signs in with this code. The page shows when the device is signed in. */
  uuid?: string
}

const style = `<style>
  main { max-width: 960px }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(220px, 1fr)); gap: 16px; margin: 0; padding: 0; list-style: none }
  li { padding: 16px; border-radius: 10px; background: #fff; overflow-wrap: anywhere }
  li svg { display: block; width: 100%; margin: 8px 0 }
  code { user-select: all }
  output { display: block; color: #1b8a5a }
</style>`

const script = `<script>
  setInterval(async () => {
    for (const output of document.querySelectorAll('output')) {
      const { content } = await (await fetch('/_/device/' + output.id)).json()
      if (content) output.textContent = content + ' is signed in here'
    }
  }, 1500)
</script>`

const renderCode = ({ title, text, note, uuid }: ShownCode) => `<li><b>${escape(title)}</b>${encodeQR(text, 'svg', { border: 2 })}
  <code>${escape(text)}</code>${note ? `<br><small>${escape(note)}</small>` : ''}${uuid ? `<output id="${uuid}"></output>` : ''}</li>`

/** Adds the page `/_/codes` to the server. It shows one code of each kind that the app scans, to try them with a phone. */
export function addCodesPage(app: FastifyInstance, { salons, codes }: Backend) {
  /** Returns one code of each kind that the app can scan. Also adds the devices and coupons to which the codes refer. */
  function listCodes(): ShownCode[] {
    const salon = salons.get(lanxin)!
    const now = Date.now()
    const entrance = createEntranceCode(salon.shops[0]!.id, now)
    const [computer, phone] = [codes.addDevice(), codes.addDevice()]
    const customer = firstOf(salon.customers.where(({ mobile }) => mobile === '13900000011'))
    return [
      ...salon.shops.map(({ id, name }) => ({
        title: `Check in or out: ${name}`,
        text: createEntranceCode(id, now),
        note: 'valid for ten minutes',
      })),
      ...(Object.keys(offers) as Offer[]).map(offer => ({
        title: `Coupon: ${offers[offer].goodsName}`,
        text: sellCoupon(salon, offer, customer),
        note: `${offers[offer].units} × ¥${offers[offer].price / 100}`,
      })),
      { title: 'Sign in on a computer', text: `login@${computer}@${now}`, uuid: computer },
      { title: 'Sign in on a phone of the shop', text: `telephoneLogin@${phone}@${now}`, note: 'only for shop owners', uuid: phone },
      { title: `Customer: ${customer.name}`, text: `customer@${customer.id}@${now}` },
      { title: `Product: ${goods[0]!.name}`, text: `product@${goods[0]!.no}@${now}` },
      {
        title: 'Check in: code of the mini program',
        text: `pagesD/dashboard/index/index?scene=attend_${codes.shorten(entrance)}`,
        note: 'only in WeCom',
      },
    ]
  }

  app.get('/_/codes', (_, reply) =>
    reply.type('text/html').send(
      plainPage(
        'Codes to scan',
        `${style}<main>
    <h1>Codes to scan</h1>
    <p>Tap 扫一扫 in the app and hold the camera before a code, or type the text below it.</p>
    <ul>${listCodes().map(renderCode).join('')}</ul>
  </main>${script}`,
      ),
    ),
  )

  app.get<{ Params: { uuid: string } }>('/_/device/:uuid', ({ params: { uuid } }) => {
    found(codes.isKnown(uuid) || undefined)
    return ok(codes.userOf(uuid)?.posts[0].staff.name)
  })
}
