import { slowLine, timeToOpen } from '../steps/measure.mjs'

const form = 'input[placeholder=请输入员工账号]'

/** How soon somebody can sign in. */
export async function measure({ inTurn }) {
  const opening = { web: page => timeToOpen(page, '/', form), bare: page => timeToOpen(page, '/', 'input') }
  const onSlowLine = work => (page, devtools) => slowLine(devtools).then(() => work(page))

  const size = await inTurn({ web: codeLoaded(opening.web), bare: codeLoaded(opening.bare) }, 1)
  const time = await inTurn(opening)
  const slow = await inTurn({ web: onSlowLine(opening.web), bare: onSlowLine(opening.bare) }, 7)
  return [
    { name: 'Code and styles until the sign-in form', value: size.web, bare: size.bare, limit: 110, unit: 'KB' },
    { name: 'Time until the sign-in form', value: time.web, bare: time.bare, limit: 2.5 * time.bare, unit: 'ms' },
    { name: 'Time until the sign-in form on a slow line', value: slow.web, bare: slow.bare, limit: 2000, unit: 'ms' },
  ]
}

const codeLoaded = open => async page => {
  await open(page)
  return page.evaluate(() => {
    const files = performance.getEntries().filter(({ name, entryType }) =>
      entryType === 'navigation' || (entryType === 'resource' && /\.(js|css)$/.test(name)))
    return files.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1024
  })
}
