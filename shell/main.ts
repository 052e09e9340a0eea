import './look.css'
import { readConfig } from './app'
import { createBus } from './bus'
import { pages, windows } from './pages'
import { createBrowserPhone } from './phone-kit/browser/browser-phone'
import { addPermissionExplanations } from './permissions/explained-operations'
import { provideShell } from './services'

const { phone, start } = await createBrowserPhone(window.parent.phoneHardware!)
addPermissionExplanations(phone)
provideShell({ phone, bus: createBus(), config: readConfig() })
void phone.screen.setKeepOn(true)
start({ pages, windows })
