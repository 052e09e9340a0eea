/** Texts of good reviews: about any service, and about treatments of the face or of the body. */
export const praise = {
  any: [
    '手法很舒服，全程没有推销，下次还来',
    '环境安静，美容师很细心',
    '前台热情，准时开始，很满意',
    '忙完一周来放松一下，值得',
    '做之前会先问感受，很放心',
  ],
  face: ['做完脸很亮，同事都问我在哪做的', '清洁得很仔细，一点也不疼', '第二天上妆服帖多了'],
  body: ['力度刚好，整个人轻松多了', '当晚睡得特别好', '哪里紧她一按就知道，很专业'],
}

/** Texts of bad reviews, grouped like `praise`. */
export const complaints = {
  any: ['比约好的时间晚了半小时才开始做', '房间有点冷，毯子太薄了', '隔壁聊天声音大，没休息好'],
  face: ['敷完面膜脸有点红，第二天才退'],
  body: ['力度太重，第二天肩膀还疼'],
}
