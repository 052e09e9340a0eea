import { markRaw, toRaw, type Component } from 'vue'
import { dialogs, hideLoading, showLoading, showModal, showToast } from './dialogs'

/** In milliseconds: faster loads show no indicator. */
const indicatorDelay = 300
const failureText = '页面加载失败，请检查网络后重试'

const isServerReachable = () =>
  fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(({ ok }) => ok, () => false)

async function askToReload(content: string, confirmText: string, showCancel: boolean) {
  const { confirm } = await showModal({ content, confirmText, cancelText: '稍后', showCancel })
  if (confirm) location.reload()
}

function showLoadError({ isFirstPage, isServerUp }: { isFirstPage: boolean; isServerUp: boolean }) {
  if (isFirstPage) {
    document.getElementById('loader-wrapper')?.remove()
    void askToReload(failureText, '重试', false)
  } else if (isServerUp) void askToReload('应用已更新，请刷新后继续使用', '立即刷新', true)
  else showToast({ title: failureText })
}

type Load = () => Promise<{ default: Component }>

/** Loaded pages. Importing a loaded module again would delay its page by a moment. */
const loaded = new Map<Load, Component>()

export async function fetchPage(load: Load) {
  const page = markRaw((await load()).default)
  loaded.set(load, page)
  return page
}

/** Loads a page's component, with a loading indicator and error messages. Returns nothing if it's cancelled. */
export async function loadPage(load: Load, isFirstPage: boolean, cancelled: Promise<undefined>) {
  if (loaded.has(load)) return loaded.get(load)
  const indicator = { title: '正在加载中...' }
  // The indicator must not replace a toast, such as that something was saved.
  const timer = setTimeout(() => dialogs.toast || showLoading(indicator), indicatorDelay)
  let isServerUp = false
  const component = fetchPage(load).catch(async error => {
    // If the server is reachable, either the network was interrupted, or a newer build has replaced these files.
    isServerUp = await isServerReachable()
    if (isServerUp) return fetchPage(load)
    throw error
  })
  try {
    return await Promise.race([component, cancelled])
  } catch (error) {
    console.error(error)
    showLoadError({ isFirstPage, isServerUp })
    throw error
  } finally {
    clearTimeout(timer)
    if (toRaw(dialogs.loading) === indicator) hideLoading()
  }
}
