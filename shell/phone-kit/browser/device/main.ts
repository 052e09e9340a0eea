import './look.css'
import './panel.css'
import { createApp } from 'vue'
import { createHardware, type PhoneSettings } from './hardware'
import PhonePage from './phone-page.vue'

declare global {
  interface Window {
    /** Settings of the simulated phone, set by the server of this page. */
    QUORVIA_PHONE?: PhoneSettings
  }
}

const hardware = createHardware(window.QUORVIA_PHONE!)
window.phoneHardware = hardware
createApp(PhonePage, { hardware }).mount('#app')
