import { config, phone } from '../services'
import { noReply, type Handlers } from './handlers'

export function closeSerialPortReceiver() {
  if (config.serialPort) phone.extras.serialPort.close()
}

export const serialPortEvents: Handlers = {
  setSerialPort(params, { container }) {
    if (!config.serialPort) return noReply
    closeSerialPortReceiver()
    phone.extras.serialPort.start(
      {
        devicePath: params?.serialPortDevicePath || config.serialPortDevicePath,
        baudrate: params?.serialPortBaudrate || config.serialPortBaudrate,
      },
      ({ data }) => container.page.callWhenReady('triggerSerialPortData', data),
    )
    return noReply
  },
}
