import dayjs from 'dayjs'
import { getCurrentInstance, ref, shallowRef } from 'vue'
import type { MetadataModel, Models } from './metadata/models'
import type { RequestFailure } from './request/failure'
import { db, message, metadata, router, theme } from './services'
import type { EpochMs, Id, Reply, SignedInUser } from './wire'

const icons = ['success', 'loading', 'error', 'none'] as const

/** The component being set up, as its template sees it: with `$metadata`, `$Router` and the other services. */
export const useCurrentProxy = () => getCurrentInstance()!.proxy!

/** What a page does with every reply and every failure. */
export function usePageHelpers() {
  /** Pages raise it while something is being sent. */
  const lockerBtn = ref(false)

  function tip(icon: string, title = '') {
    message.showToast({ title, icon: icons.find(known => known === icon) ?? 'none' })
  }

  /** Says how an action such as "保存" went and, when it went well, hands on what the server has sent. */
  function handleReply<Content>(
    reply: Reply<Content>,
    action?: string,
    onSuccess?: (content: Content) => void,
    quiet = false,
  ) {
    message.hideLoading()
    if (reply.code !== 'SUCCESS') return tip('error', reply.message)
    if (!quiet) tip('success', action ? `${action}成功` : reply.message)
    onSuccess?.(reply.content)
  }

  function catchError(failure?: Partial<RequestFailure>, then?: () => void) {
    tip('none', failure?.message || `当前操作请求失败，请联系${theme.name}工作人员后再试`)
    then?.()
  }

  return {
    lockerBtn,
    tip,
    handleReply,
    catchError,
    getDB: (key: string) => db.getItem(key),
    /** Whether a day such as "2026-03-01" lies before that of a time. */
    isHistory: (day: string, reference?: EpochMs) => dayjs(reference).format('YYYY-MM-DD') > day,
    back: () => router.back(-1),
    goBack: (twoSteps?: boolean) => router.back(twoSteps ? -2 : -1),
  }
}

/** A page's own view of the merchant's configuration, the signed-in person, the server's time and the shop at hand. */
export function useMetadataLoader() {
  const metaData = shallowRef<Models>({})
  const userInfo = shallowRef<SignedInUser>({})
  /** -1 while there is none. */
  const currentShopId = ref<Id>(-1)
  const ts = ref<EpochMs>(-1)

  async function getMetaData(models: MetadataModel[]) {
    metaData.value = await metadata.get(models)
  }

  async function getUserInfo() {
    userInfo.value = await metadata.getUser()
  }

  async function getTs() {
    ts.value = metadata.getTs()
  }

  /** Her own shop; for head office the first one, unless she has shops assigned, among which the page lets her choose. */
  async function setShopId() {
    const { managerRole, shopAssigned, shopId } = userInfo.value
    if (managerRole !== 'MERCHANT') {
      currentShopId.value = shopId ?? -1
      return
    }
    if (shopAssigned?.length) return
    const given = metaData.value.shop?.[0]?.id ?? router.getCurrentRoute().routeParams.currentShopId
    if (given) currentShopId.value = Number(given)
  }

  return { metaData, userInfo, currentShopId, ts, getMetaData, getUserInfo, getTs, setShopId }
}
