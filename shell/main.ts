import './look.css'
import { readConfig } from './app'
import { createBus } from './bus'
import { pages, windows } from './pages'
import { createBrowserPhone } from './phone-kit/browser/browser-phone'
import { explainPermissions } from './permissions/step'
import { provideShell } from './services'

const { phone, start } = await createBrowserPhone(window.parent.phoneHardware!)
explainPermissions(phone)
provideShell({ phone, bus: createBus(), config: readConfig() })
void phone.screen.setKeepOn(true)
start({ pages, windows })
