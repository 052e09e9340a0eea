import { countAdvert, getAdverts } from '../calls/platform'
import type { Adverts } from '../records/advert'
import { getNow } from '@/core/format/clock'
import { metadata, wecom } from '@/core/services'
import { whenIdle } from '@/runtime/idle'
import { onPageHide, onPageShow } from '@/runtime/page'
import { openPopup } from '@/runtime/popups'
import { isDue, recordShowing } from './due-adverts'

/** Shows today's adverts on the home page, one after another. Waits while another page is open. */
export function useAdverts() {
  const currentMobile = () => metadata.getMuser().mobile ?? ''
  let waiting: Adverts = { advertList: [] }
  let isHomeShown = false
  let isOpen = false

  async function showNext() {
    const [advert, ...others] = waiting.advertList
    if (!advert || !isHomeShown || isOpen) return
    isOpen = true
    waiting = { ...waiting, advertList: others }
    recordShowing(advert, currentMobile(), getNow())
    countAdvert({ id: advert.id, type: 'TIMES_ADD' }).catch(() => undefined)
    await openPopup(() => import('./advert-popup.vue'), { advert, contactCode: waiting.employee?.qrcode }).catch(() => undefined)
    isOpen = false
    void showNext()
  }

  async function loadAdverts() {
    const { mobile: account, shopId } = await metadata.getUser()
    if (!account) return
    const { content } = await getAdverts({ type: wecom.isQYWX ? 'CRM' : 'APP', account, ...(shopId && { shopId }) })
    if (!content) return
    waiting = { ...content, advertList: content.advertList.filter(advert => isDue(advert, account, getNow())) }
    void showNext()
  }

  onPageShow(() => {
    isHomeShown = true
    void showNext()
  })
  onPageHide(() => (isHomeShown = false))
  // Loads the adverts after the sections of the home page, because browsers send only a few requests at a time.
  whenIdle(() => void loadAdverts().catch(() => undefined))
}
