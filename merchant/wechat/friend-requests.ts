import type { FriendRequest } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import type { Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

interface Request extends FriendRequest {
  shopWechatId: Id
  wechatId: string
}

const greetings: [name: string, content: string, status?: string][] = [
  ['小禾', '你好，我是朋友介绍来的，想了解一下敏感肌可以做哪些护理，周末方便到店'],
  ['Vivian', ''],
  ['木子', '我是木子', 'AGREE'],
  ['代购小铺', '全场五折，加我看图', 'REFUSH'],
  ['夏天的风', '在店里扫码加的'],
]

export function createFriendRequests({ id, serviceAccounts }: Salon) {
  const requests = new Table<Request>(firstId(id))
  for (const account of serviceAccounts.where(({ loginStatus }) => loginStatus === 'ONLINE')) {
    for (const [place, [nickName, content, status = 'WAIT']] of greetings.entries()) {
      requests.add({
        shopWechatId: account.id,
        wechatId: `wxid_${account.id}_asks_${place}`,
        nickName,
        content,
        status,
        smallHeadImgUrl: place % 2 ? '' : `site/customers/${place + 1}.png`,
      })
    }
  }
  return requests
}
