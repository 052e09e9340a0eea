import { checkIn } from '@/attendance'
import { readCommand, readScene } from '@/salon/scanner/scanned-code'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { showModal } from '@/runtime/dialogs'
import { openPopup } from '@/runtime/popups'
import { money } from '@/core/format/amounts'
import { openCustomer } from '@/salon/open-customer'
import { scanCode, type ScannedCode } from '@/salon/scanner/scan-code'
import { signInOtherDevice } from './sign-in-device'

/**
 * Does what a scanned code is for, such as opening a customer. Coupons are redeemed in the shop `shopId` or, without it, in the user's own
 * shop.
 */
async function actOnCode(code: ScannedCode, shopId?: Id) {
  if (code.kind === 'attend') await checkIn(code)
  else if (code.kind === 'login' || code.kind === 'telephoneLogin') await signInOtherDevice(code.kind, code.uuid)
  else if (code.kind === 'write-off') await redeemCoupon(code.code, shopId)
  else if (code.kind === 'customer') await openCustomer(Number(code.id))
  else if (code.kind === 'product') await showProduct(code.id)
  else message.error('二维码格式异常')
}

async function redeemCoupon(code: string, pageShopId?: Id) {
  const shopId = pageShopId ?? metadata.getMuser().shopId
  await showFailure(openPopup(() => whileLoading(import('../group-coupons/coupon-sheet.vue')), { code, shopId }))
}

async function showProduct(productNo: string) {
  const models = await showFailure(whileLoading(metadata.get(['goods'])))
  if (!models) return
  const product = models.goods?.find(({ no }) => no === productNo)
  // If the server refuses, `get` resolves without the products.
  if (!product) return message.error(models.goods ? '未找到该产品' : '产品加载失败，请重试')
  await showModal({
    title: product.name,
    content: `编号：${product.no}\n售价：${money(product.price)}`,
    showCancel: false,
    closesOnBack: true,
    confirmText: '我知道了',
  })
}

/** Milliseconds in which a second tap on the tile is ignored, so that only one scanner opens. */
const doubleTap = 1000
let startedAt = -Infinity

export async function scanAndAct(shopId?: Id) {
  if (performance.now() - startedAt < doubleTap) return
  startedAt = performance.now()
  const code = await scanCode()
  startedAt = -Infinity
  if (code) await actOnCode(code, shopId)
}

/**
 * Handles the code with which the app was opened, like a scanned code. It is either a text or a scene, whose content is loaded from the
 * server.
 */
export const actOnLaunchCode = async ({ text, scene }: { text?: string; scene?: string }) =>
  actOnCode(text ? readCommand(text) : await readScene(scene ?? ''))
