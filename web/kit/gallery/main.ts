import { createApp, h } from 'vue'
import sprite from 'virtual:icons'
import { closeTopLayer } from '@/core/back/back-stack'
import { createMessage } from '@/core/message'
import { createRouter } from '@/core/router/router'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'
import { createTheme } from '@/core/theme/theme'
import DialogHost from '@/runtime/dialog-host.vue'
import { onEscape } from '@/runtime/layers'
import PageHost from '@/runtime/page-host.vue'
import { startPages } from '@/runtime/pages'
import { fitWindow } from '@/runtime/units'
import '@/styles/tokens.css'
import '@/styles/base.css'

/** The page that shows the kit to those who build with it: in development and for the tests, never in the built app. */
const db = createStorage()
provideServices({ db, message: createMessage(), theme: createTheme({ db }), router: createRouter() })

document.body.insertAdjacentHTML('afterbegin', sprite)
fitWindow()
onEscape(closeTopLayer)
createApp({ render: () => [h(PageHost), h(DialogHost)] }).mount('#app')

const home = { url: '/kit' }
void startPages([{ path: '/kit', alias: '/', load: () => import('./gallery.vue') }], {
  before: () => undefined,
  after: () => undefined,
  home: () => home,
  takesBack: closeTopLayer,
  moved: () => undefined,
})
