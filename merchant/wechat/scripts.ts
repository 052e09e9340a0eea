/** Texts that the merchant has prepared for its staff, by topic. */
const topics: Record<string, [title: string, content: string][]> = {
  预约提醒: [
    ['到店前一天', '您好，提醒您明天有护理预约，来之前请尽量卸妆，我们在店里等您[微笑]'],
    ['当天提醒', '您好，您今天的护理快到时间了，路上注意安全。'],
    ['改期', '好的，没问题。您看改到哪一天方便？我先帮您把位置留出来。'],
    ['爽约跟进', '今天没有等到您，是不是临时有事？需要的话我帮您另约一个时间。'],
  ],
  护理后关怀: [
    ['补水护理后', '今天的补水护理做完了，三天内请多喝水、做好防晒，有任何不适随时告诉我。'],
    ['光子嫩肤后', '光子护理后一周内请不要去角质、不要泡温泉，晚上敷一片医用面膜会更舒服。'],
    ['回访', '护理过去一周了，皮肤感觉怎么样？方便的话拍张照片给我看看。'],
  ],
  活动: [
    ['生日礼', '生日快乐！本月到店可以免费体验一次眼部护理，我帮您安排时间吧[蛋糕]'],
    ['老带新', '带一位好友到店，两位都可以获得一次肩颈舒缓护理[礼物]'],
  ],
  答疑: Array.from({ length: 24 }, (_, index) =>
    [`常见问题 ${index + 1}`, `这是关于第 ${index + 1} 个常见问题的回答，可以编辑后再发送。`] as [string, string]),
}

export const scriptGroups = Object.keys(topics).map((title, index) => ({ id: index + 1, title }))
export const scripts = Object.values(topics).flatMap((texts, group) =>
  texts.map(([title, content], index) => ({ id: (group + 1) * 100 + index, parentId: group + 1, title, content })))
