// This module moves the clock of a program by CLOCK_OFFSET milliseconds. `npm test` loads it, unless TEST_TIME is "now".
import { ServerResponse } from 'node:http'

const offset = Number(process.env.CLOCK_OFFSET)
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
