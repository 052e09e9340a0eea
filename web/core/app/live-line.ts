import { getClientKind } from '../phone/client-kind'
import { metadata, socket } from '../services'

/** From now on the app hears what happens at the merchant's, as the person who is signed in. */
export async function openLiveLine() {
  const { merchantId, shopId, id } = await metadata.getUser().catch(metadata.getMuser)
  if (id) socket.initWebSocket(merchantId, shopId, id, getClientKind())
}
