import { readFileSync } from 'node:fs'
import { strToU8 } from 'fflate'
import { tsImport } from 'tsx/esm/api'
import { startPhone } from './steps/phone.mjs'
import { publish } from './steps/phone-package.mjs'
const make = v => ({ 'index.html': strToU8(readFileSync('/tmp/try/page.html','utf8').replace('<script', '<script src="../bridge.js"></script><script').replace('VERSION', v)), 'settings.js': strToU8(''), 'app.js': strToU8(readFileSync('/tmp/try/app.js','utf8')), 'Info.txt': strToU8(JSON.stringify({id:'qyr_app_CRM',version:v})), 'big.bin': crypto.getRandomValues(new Uint8Array(60000)) })
const { createWebServer } = await tsImport('../merchant/http.ts', import.meta.url)
const { addUpgrades } = await tsImport('../merchant/upgrade/upgrade.ts', import.meta.url)
const app = createWebServer(); addUpgrades(app, '/tmp/try/packages')
const upgrade = await app.listen({ host: '127.0.0.1', port: 0 })
const phone = await startPhone({ shipped: make('v1'), upgradeServerUrl: upgrade + '/upgrade' })
console.log(phone.url)
process.stdin.on('data', d => { const v = String(d).trim(); console.log(publish(make(v), '/tmp/try/packages')) })
