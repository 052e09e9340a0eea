import { checkIn } from '@/attendance'
import { readCommand, readScene } from '@/core/phone/scan'
import { message, metadata } from '@/core/services'
import { showFailure } from '@/kit/cures/show-failure'
import { showModal } from '@/runtime/dialogs'
import { money } from '@/salon/bill/money'
import { openCustomer } from '@/salon/open-customer'
import { scanCode, type ScannedCode } from '@/salon/scanner/scan-code'
import { signInOtherDevice } from './sign-in-device'

/** Does what a scanned code asks for. */
export async function actOnCode(code: ScannedCode) {
  if (code.kind === 'attend') await checkIn(code)
  else if (code.kind === 'login' || code.kind === 'telephoneLogin') await signInOtherDevice(code.kind, code.uuid)
  else if (code.kind === 'customer') await openCustomer(Number(code.id))
  else if (code.kind === 'product') await showProduct(code.id)
  else message.error('二维码格式异常')
}

/** Shows the name and price of a product. */
async function showProduct(productNo: string) {
  const { goods } = (await showFailure(metadata.get(['goods']))) ?? {}
  const product = goods?.find(({ no }) => no === productNo)
  if (!product) return goods && message.error('未找到该产品')
  await showModal({ title: product.name, content: `编号：${product.no}\n售价：${money(product.price)}`, showCancel: false, confirmText: '我知道了' })
}

/** Scans a code and does what it asks for. */
export async function scanAndAct() {
  const code = await scanCode()
  if (code) await actOnCode(code)
}

/** Does what the code asks for that opened the app: a text, or a scene that the server knows. */
export const actOnLaunchCode = async ({ text, scene }: { text?: string; scene?: string }) =>
  actOnCode(text ? readCommand(text) : await readScene(scene ?? ''))
