import { getClientKind } from '../phone/client-kind'
import { metadata, socket } from '../services'

/** Connects the socket if a user is signed in. Doesn't wait until the connection is open. */
export async function connectSocket() {
  const { merchantId, shopId, id } = await metadata.getUser().catch(metadata.getMuser)
  if (id) socket.initWebSocket(merchantId, shopId, id, getClientKind())
}
