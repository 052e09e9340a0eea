// Window of the simulated WeCom client. It shows the user's chats, the open chat with the messages that the app sends, and the
// sidebar with the app.
const find = selector => document.querySelector(selector)
const [person, manner, tool, frame, dialog, messages] = ['#person', '#manner', '#tool', 'iframe', 'dialog', '#messages'].map(find)

/** Pages of the app that a merchant can add to the sidebar of a chat, and pages that are opened without a chat. */
const tools = {
  'Beside the chat': {
    顾客画像: '/pagesB/sidePages/portrayal',
    创建会员: '/pagesB/sidePages/regMem',
    话术库: '/pagesB/library/txtLibs',
    跟进提醒: '/pagesB/sidePages/sop',
  },
  'Without a chat': {
    首页: '/',
    我的好友: '/pagesA/member/wechatList',
    推送详情: '/pagesB/sidePages/sopDetail?type=MEMBER&sopRuleId=1',
    添加客户: '/pagesA/wechat/addCustomer?taskId=1',
  },
}

let merchantId
/** Messages that were sent in each chat, as elements of the list. */
const sent = new Map()
let chats = []
let chat

const isBesideChat = () => tool.selectedOptions[0].parentElement.label === 'Beside the chat'

function addMessage(content, className = '') {
  const item = document.createElement('li')
  item.className = className
  item.append(content)
  sent.set(chat.id, [...(sent.get(chat.id) ?? []), item])
  messages.append(item)
  item.scrollIntoView()
}

/** The media id of a picture is its path on the merchant server. */
function drawMessage({ msgtype, ...kinds }) {
  const content = kinds[msgtype]
  if (msgtype === 'text') return content.content
  const card = document.createElement('div')
  const path = msgtype === 'image' ? content.mediaid : content.imgUrl
  if (path) card.append(Object.assign(new Image(), { src: new URL(path, document.body.dataset.pictures), alt: path }))
  const lines = [content.title, content.desc, content.link ?? content.page].filter(Boolean)
  card.append(lines.join('\n'))
  return card
}

async function isConfirmed(message) {
  if (manner.value !== 'asks') return true
  dialog.querySelector('div').replaceChildren(drawMessage(message))
  dialog.returnValue = ''
  dialog.showModal()
  await new Promise(resolve => dialog.addEventListener('close', resolve, { once: true }))
  return dialog.returnValue === 'yes'
}

/** What the simulated client does when the app calls its functions, and what it returns. */
const answers = {
  getContext: () => ({ entry: isBesideChat() ? (chat.kind === 'group' ? 'group_chat_tools' : 'single_chat_tools') : 'normal' }),
  getCurExternalContact: () => (isBesideChat() && chat.kind !== 'group' ? { userId: chat.id } : { isRefused: true }),
  getCurExternalChat: () => (isBesideChat() && chat.kind === 'group' ? { chatId: chat.id } : { isRefused: true }),

  async sendChatMessage({ enterChat: _, ...message }) {
    if (!(await isConfirmed(message))) return { isCancelled: true }
    addMessage(drawMessage(message))
    return {}
  },

  openEnterpriseChat({ externalUserIds, chatId }) {
    const wanted = chats.find(({ id }) => id === (externalUserIds || chatId))
    if (!wanted) return { isRefused: true }
    showChat(wanted)
    return {}
  },
}

/** If the client is set to stay silent, the returned promise never settles. */
window.answerWecomCall = async (name, args) => {
  if (manner.value === 'silent') return new Promise(() => {})
  if (answers[name]) return answers[name](args)
  addMessage(`The app has called ${name} ${JSON.stringify(args)}`, 'note')
  return {}
}

/** Doesn't change the page in the sidebar. */
function showChat(wanted) {
  chat = wanted
  find('h1').textContent = chat.name
  messages.replaceChildren(...(sent.get(chat.id) ?? []))
  find('#chats').replaceChildren(
    ...chats
      .filter(each => each.isListed || each === chat)
      .map(each => {
        const button = document.createElement('button')
        const state = document.createElement('small')
        state.textContent = each.state
        button.append(each.name, state)
        button.setAttribute('aria-current', each === chat)
        button.onclick = () => {
          showChat(each)
          if (isBesideChat()) openPage()
        }
        return button
      }),
  )
}

let visits = 0
/** The page is loaded again for each chat, as in the real client. */
function openPage() {
  frame.src = `/?mid=${merchantId}&visit=${++visits}#${tool.value}`
}

async function changePerson() {
  tool.disabled = true
  const response = await fetch(`/client/chats/${person.value}`)
  const user = await response.json()
  frame.src = 'about:blank'
  localStorage.clear()
  document.cookie = 'wecomUserId=; path=/; max-age=0'
  sent.clear()
  ;({ merchantId, chats } = user)
  showChat(chats[0])
  openPage()
  tool.disabled = false
}

for (const [label, pages] of Object.entries(tools)) {
  const group = Object.assign(document.createElement('optgroup'), { label })
  group.append(...Object.entries(pages).map(([name, path]) => new Option(name, path)))
  tool.append(group)
}
tool.onchange = openPage
person.onchange = changePerson

const { people, pictures } = await (await fetch('/client/people')).json()
document.body.dataset.pictures = pictures
person.append(...people.map(({ name, title, mobile }) => new Option(`${name} (${title})`, mobile)))
// An address such as /client?as=13800000004 selects the employee.
person.value = new URLSearchParams(location.search).get('as') ?? people.find(({ title }) => title === 'Adviser').mobile
void changePerson()
