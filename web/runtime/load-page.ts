import { markRaw, toRaw, type Component } from 'vue'
import { dialogs, hideLoading, showLoading, showModal, showToast } from './dialogs'

const noticeable = 300
const failed = '页面加载失败，请检查网络后重试'

/** Whether the server hands out the app at this moment. */
const isServerThere = () =>
  fetch(location.pathname, { method: 'HEAD', cache: 'no-store' }).then(({ ok }) => ok, () => false)

async function askToReload(content: string, confirmText: string, showCancel: boolean) {
  const { confirm } = await showModal({ content, confirmText, cancelText: '稍后', showCancel })
  if (confirm) location.reload()
}

function explain(isFirst: boolean, isReplaced: boolean) {
  if (isFirst) {
    document.getElementById('loader-wrapper')?.remove()
    void askToReload(failed, '重试', false)
  } else if (isReplaced) void askToReload('应用已更新，请重新载入后继续', '重新载入', true)
  else showToast({ title: failed })
}

type Load = () => Promise<{ default: Component }>

/** What has come already. To ask the browser for it again would cost the moment between a tap and its page. */
const there = new Map<Load, Component>()

export async function fetchPage(load: Load) {
  const page = markRaw((await load()).default)
  there.set(load, page)
  return page
}

/**
 * Fetches a page's code; the visitor sees when that takes a while, and reads why when it can't be had. Answers with
 * nothing when she doesn't want it any more.
 */
export async function loadPage(load: Load, isFirst: boolean, givenUp: Promise<undefined>) {
  if (there.has(load)) return there.get(load)
  const notice = { title: '正在加载中...' }
  // What the page has just said, such as that it has saved, stays to be read.
  const timer = setTimeout(() => dialogs.toast || showLoading(notice), noticeable)
  let isReplaced = false
  const code = fetchPage(load).catch(async error => {
    // Either a gap in the network is over, or a newer build has taken the place of these files.
    isReplaced = await isServerThere()
    if (isReplaced) return fetchPage(load)
    throw error
  })
  try {
    return await Promise.race([code, givenUp])
  } catch (error) {
    console.error(error)
    explain(isFirst, isReplaced)
    throw error
  } finally {
    clearTimeout(timer)
    if (toRaw(dialogs.loading) === notice) hideLoading()
  }
}
