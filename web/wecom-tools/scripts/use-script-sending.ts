import { confirm } from '@/runtime/confirm'
import { getMaterial, getScript } from '../calls/scripts'
import type { Material, Script, ScriptPart } from '../records/script'
import { getNow } from '@/core/format/clock'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { useDelivery, type OutgoingMessage } from '../sending/use-delivery'
import { toPart, type Offers } from './use-offers'

/** Returns a key for a message of a script. The key contains the content, so that a changed message doesn't count as sent. */
function partKey({ id, ext }: Script, partIndex: number) {
  const { content, link, imgUrl } = ext[partIndex]!
  return `script-${id}-${partIndex}-${String(content ?? link ?? imgUrl)}`
}
const materialKey = ({ id }: Material) => `material-${id}`

/** Whether a part of a script that was loaded again is still the same message or picture. */
const isSamePart = (one: ScriptPart, other: ScriptPart) =>
  one.msgType === other.msgType && one.name === other.name && one.imgUrl?.split('?')[0] === other.imgUrl?.split('?')[0]

/** Sends scripts, single parts of them, and materials to the chat beside the page. */
export function useScriptSending({ readPart, waitForOffers }: Offers) {
  const delivery = useDelivery()
  const { deliver, findUnsent } = delivery

  const toMessage = (part: ScriptPart, key: string): OutgoingMessage[] => {
    const content = readPart(part)
    return content ? [{ key, content }] : []
  }
  const toMessages = (script: Script) => script.ext.flatMap((part, partIndex) => toMessage(part, partKey(script, partIndex)))

  /** Whether a message is for a product that can't be bought, because it is off sale or has been deleted. */
  const isOffSale = ({ content }: OutgoingMessage) => content.kind === 'product' && (!content.product || content.product.isOnSale === 'N')
  const isSaleOver = ({ content }: OutgoingMessage) => content.kind === 'product' && (content.product?.saleEndTime ?? Infinity) < getNow()

  /** Sends the messages that haven't been sent yet or, if there are none, all of them again. Leaves out products that are off sale. */
  async function sendMessages(messages: OutgoingMessage[]) {
    const names = messages.filter(isOffSale).map(({ content }) => 'title' in content && content.title)
    const note = names.length ? `${names.filter(Boolean).join('、')}商品未上架！` : undefined
    const all = messages.filter(each => !isOffSale(each))
    const unsent = findUnsent(all)
    const offered = unsent.length ? unsent : all
    if (!offered.length) return note && message.error(note)
    const question = { content: '检测到该话术中有已过期的商品，是否继续发送', confirmText: '发送', cancelText: '取消' }
    if (offered.some(isSaleOver) && !(await confirm(question))) return
    await deliver(offered, note)
  }

  /**
   * Prepares a script, or one part of it, for sending. If pictures are sent, loads the script again, because the ids of pictures in WeCom
   * expire.
   */
  async function loadFreshScript(script: Script, partIndex?: number) {
    const partsToSend = ({ ext }: Script) => ext.filter((_, index) => partIndex === undefined || partIndex === index)
    const hasPictures = partsToSend(script).some(({ msgType }) => msgType === 'image')
    const fresh = hasPictures ? await showFailure(whileLoading(getScript(script.id).then(contentOf))) : script
    return fresh && (await showFailure(waitForOffers(partsToSend(fresh)))) ? fresh : undefined
  }

  async function sendScript(script: Script) {
    const fresh = await loadFreshScript(script)
    if (fresh) await sendMessages(toMessages(fresh))
  }

  async function sendPart(script: Script, partIndex: number) {
    const fresh = await loadFreshScript(script, partIndex)
    if (!fresh) return
    const part = fresh.ext[partIndex]
    if (!part || !isSamePart(part, script.ext[partIndex]!)) return message.error('该话术已修改，请刷新后再发送')
    await sendMessages(toMessage(part, partKey(fresh, partIndex)))
  }

  /** Sends a material to the chat. Unlike `sendMessages`, doesn't ask before it sends a product whose sale has ended. */
  async function sendMaterial(material: Material) {
    if (!(await showFailure(waitForOffers([toPart(material)])))) return
    const key = materialKey(material)
    const [shown] = toMessage(toPart(material), key)
    if (shown && isOffSale(shown)) return message.error('该商品未上架！')
    const fresh = material.msgType === 'image' ? await showFailure(whileLoading(getMaterial(material.id).then(contentOf))) : material
    if (fresh) await deliver(toMessage(toPart(fresh), key))
  }

  return {
    ...delivery,
    sendScript,
    sendPart,
    sendMaterial,
    partKey,
    materialKey,
    isPartlySent(script: Script) {
      const messages = toMessages(script).filter(each => !isOffSale(each))
      const { length } = findUnsent(messages)
      return length > 0 && length < messages.length
    },
  }
}

export type ScriptSending = ReturnType<typeof useScriptSending>
