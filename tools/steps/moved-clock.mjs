/**
 * Moves the clock of a Node.js program by CLOCK_OFFSET milliseconds, to try the tests on another day:
 *
 *   NODE_OPTIONS="--import ./tools/steps/moved-clock.mjs" CLOCK_OFFSET=518400000 npx playwright test
 */
import { ServerResponse } from 'node:http'

const offset = Number(process.env.CLOCK_OFFSET || 0)
const RealDate = Date
globalThis.Date = class Date extends RealDate {
  constructor(...values) {
    if (values.length) super(...values)
    else super(RealDate.now() + offset)
  }
  static now() {
    return RealDate.now() + offset
  }
}

// Node.js adds the header `date` itself, with the real time.
const { writeHead } = ServerResponse.prototype
ServerResponse.prototype.writeHead = function (...values) {
  if (!this.headersSent && !this.hasHeader('date')) this.setHeader('date', new Date().toUTCString())
  return writeHead.apply(this, values)
}
