/*
 * Holds what the phone's dialogs display, and settles a modal's promise when its `answer` is
 * called. Modals form a queue: new ones join at the end, and an answer removes the first.
 */
import { reactive } from 'vue'
import type { Dialogs } from '../phone'

interface Modal {
  title?: string
  content: string
  confirm: string
  cancel?: string
  answer(confirmed: boolean): void
}

/** Creates the phone's dialogs. `native-dialogs.vue` shows their state. Modal dialogs are shown one after the other. */
export function createDialogs() {
  const state = reactive({ modals: [] as Modal[], toast: '', loading: '' })
  let hiding = 0

  const modal: Dialogs['modal'] = options =>
    new Promise(resolve => {
      const shown: Modal = {
        ...options,
        answer(confirmed) {
          // Removes the first modal, whichever was answered, so only the front one may be
          // answered, and only once.
          state.modals.shift()
          resolve(confirmed)
        },
      }
      state.modals.push(shown)
    })

  const dialogs: Dialogs = {
    modal,
    alert: async text => void (await modal({ content: text, confirm: '确定' })),
    toast(text) {
      state.toast = text
      // Gives a new toast its full two seconds; the previous toast's timer would otherwise hide it
      // early.
      clearTimeout(hiding)
      hiding = window.setTimeout(dialogs.hideToast, 2000)
    },
    hideToast: () => void (state.toast = ''),
    showLoading: title => void (state.loading = title),
    hideLoading: () => void (state.loading = ''),
  }
  return { dialogs, state }
}
