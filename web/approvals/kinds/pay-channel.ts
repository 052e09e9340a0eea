const channelNames: [prefix: string, name: string][] = [
  ['SQB', '收钱吧'],
  ['JDPAY', '京东聚合'],
  ['yuansfer', 'Yuansfer'],
  ['DVN', 'Dovrano'],
  ['DLB', '哆啦宝'],
]

/** Returns the payment provider's name for a channel such as "SQB_WX". */
export const payChannelName = (channel?: string | null) => channelNames.find(([prefix]) => channel?.startsWith(prefix))?.[1] ?? ''
