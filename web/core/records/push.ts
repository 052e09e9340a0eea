import type { EpochMs, Id, YesNo } from '../wire'

/** A push as the phone hands it over, and as the server lists it. */
export interface PushPayload {
  module?: string
  shopId?: Id
  title?: string
  content?: string
  text?: string
  ext?: { type?: string; [field: string]: unknown }
  [field: string]: unknown
}

/** Something that a member of staff is told of: a push that has been kept. */
export interface CrmMessage extends PushPayload {
  id: Id
  isRead?: YesNo
  sendTime?: EpochMs
}
