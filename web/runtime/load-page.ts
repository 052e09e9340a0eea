import { markRaw, type Component } from 'vue'
import { dialogs, showLoading, showModal, showToast } from './dialogs'

/** Milliseconds until the loading indicator appears. */
const indicatorDelay = 300
const failureText = '页面加载失败，请检查网络后重试'

export const isServerReachable = () =>
  fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )

async function askToReload(content: string, confirmText: string, showCancel: boolean) {
  const { confirm } = await showModal({ content, confirmText, cancelText: '稍后', showCancel, closesOnBack: showCancel })
  if (confirm) location.reload()
}

let offer: Promise<void> | undefined
/**
 * Offers to reload the app because some of its files can't be loaded although the server is available. A new version may have replaced the
 * files, or the network was interrupted: if the import of a file has failed, many browsers don't load the file again until the app is
 * reloaded.
 */
export const offerReload = () => (offer ??= askToReload('加载失败，请刷新后继续使用', '立即刷新', true).finally(() => (offer = undefined)))

/** Shows that a page can't be loaded. Offers to reload the app if this is the first page, or if the server is available. */
function showLoadError({ isFirstPage, isServerUp }: { isFirstPage: boolean; isServerUp: boolean }) {
  if (isFirstPage) {
    document.getElementById('loader-wrapper')?.remove()
    void askToReload(failureText, '重试', false)
  } else if (isServerUp) void offerReload()
  else showToast({ title: failureText, duration: 1500 })
}

type Load = () => Promise<{ default: Component }>

/** The components of loaded pages. Without this cache, opening a page again would take a moment longer. */
const loaded = new Map<Load, Component>()

export async function loadAndCache(load: Load) {
  const page = markRaw((await load()).default)
  loaded.set(load, page)
  return page
}

/**
 * Returns the component of a page when its code and its data (`prepared`) have loaded, and shows a loading indicator meanwhile. Resolves
 * with `undefined` as soon as `cancelled` resolves.
 */
export async function loadPage(load: Load, prepared: Promise<unknown> | undefined, isFirstPage: boolean, cancelled: Promise<undefined>) {
  if (loaded.has(load) && !prepared) return loaded.get(load)
  let hideLoading = () => {}
  // A visible toast, such as "saved", isn't replaced by the loading indicator.
  const timer = setTimeout(() => dialogs.toast || (hideLoading = showLoading({ title: '正在加载中...' })), indicatorDelay)
  let isServerUp = false
  const component = loadAndCache(load).catch(async error => {
    // If the server responds, loads the page again: the network was interrupted for a moment, or a new version has replaced the files.
    isServerUp = await isServerReachable()
    if (isServerUp) return loadAndCache(load)
    throw error
  })
  try {
    return await Promise.race([Promise.all([component, prepared]).then(([page]) => page), cancelled])
  } catch (error) {
    console.error(error)
    showLoadError({ isFirstPage, isServerUp })
    throw error
  } finally {
    clearTimeout(timer)
    hideLoading()
  }
}
