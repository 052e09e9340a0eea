import { confirm } from '@/core/back/modal'
import { getMaterial, getScript } from '@/core/calls/scripts'
import type { Material, Script, ScriptPart } from '@/core/records/script'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { useDelivery, type Parcel } from '../sending/use-delivery'
import { toPart, type Offers } from './use-offers'

/** Contains the content, so that a changed message doesn't count as sent. */
function partKey({ id, ext }: Script, place: number) {
  const { content, link, imgUrl } = ext[place]!
  return `script-${id}-${place}-${String(content ?? link ?? imgUrl)}`
}
const materialKey = ({ id }: Material) => `material-${id}`

/** Sends scripts and materials into the chat beside the page. */
export function useScriptSending({ readPart, waitForAll }: Offers) {
  const delivery = useDelivery()
  const { deliver, findUnsent } = delivery

  const toParcel = (part: ScriptPart, key: string): Parcel[] => {
    const content = readPart(part)
    return content ? [{ key, content }] : []
  }
  const toParcels = (script: Script) => script.ext.flatMap((part, place) => toParcel(part, partKey(script, place)))

  const isOffSale = ({ content }: Parcel) => content.kind === 'product' && content.product?.isOnSale === 'N'
  const isSaleOver = ({ content }: Parcel) => content.kind === 'product' && (content.product?.saleEndTime ?? Infinity) < metadata.getTs()

  /** Leaves out products that are no longer sold, and asks before sending those whose sale has ended. */
  async function sendParcels(parcels: Parcel[]) {
    const names = parcels.filter(isOffSale).map(({ content }) => 'title' in content && content.title)
    const note = names.length ? `${names.join('、')}商品未上架！` : undefined
    const all = parcels.filter(parcel => !isOffSale(parcel))
    const unsent = findUnsent(all)
    // A script that the chat contains completely is sent again.
    const offered = unsent.length ? unsent : all
    if (!offered.length) return note && message.error(note)
    const question = { content: '检测到该话术中有已过期的商品，是否继续发送', confirmText: '发送', cancelText: '取消', closesOnBack: true }
    if (offered.some(isSaleOver) && !(await confirm(question))) return
    await deliver(offered, note)
  }

  /** Ids of pictures in WeCom expire, so scripts with pictures are loaded again. */
  async function freshen(script: Script, place?: number) {
    if (!(await showFailure(waitForAll()))) return
    const needsFreshIds = script.ext.some(({ msgType }, index) => msgType === 'image' && (place === undefined || place === index))
    return needsFreshIds ? showFailure(whileLoading(getScript(script.id).then(contentOf))) : script
  }

  async function sendScript(script: Script) {
    const fresh = await freshen(script)
    if (fresh) await sendParcels(toParcels(fresh))
  }

  async function sendPart(script: Script, place: number) {
    const fresh = await freshen(script, place)
    const part = fresh?.ext[place]
    if (!part) return
    if (part.msgType !== script.ext[place]!.msgType) return message.error('该话术已修改，请刷新后再发送')
    await sendParcels(toParcel(part, partKey(fresh, place)))
  }

  async function sendMaterial(material: Material) {
    if (!(await showFailure(waitForAll()))) return
    const key = materialKey(material)
    const [shown] = toParcel(toPart(material), key)
    if (shown && isOffSale(shown)) return message.error('该商品未上架！')
    const fresh = material.msgType === 'image' ? await showFailure(whileLoading(getMaterial(material.id).then(contentOf))) : material
    if (fresh) await deliver(toParcel(toPart(fresh), key))
  }

  return {
    ...delivery,
    sendScript,
    sendPart,
    sendMaterial,
    partKey,
    materialKey,
    /** Whether the chat contains a part of a script, but not all of it. */
    isStarted(script: Script) {
      const parcels = toParcels(script).filter(parcel => !isOffSale(parcel))
      const { length } = findUnsent(parcels)
      return length > 0 && length < parcels.length
    },
  }
}

export type ScriptSending = ReturnType<typeof useScriptSending>
