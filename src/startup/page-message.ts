/** For the moment in which no window can be built: a plain text on the page with a button that loads it anew. */
export function pageMessage(text: string): void {
  const box = document.createElement('div');
  box.id = 'message';
  box.setAttribute('role', 'alert');
  const button = document.createElement('button');
  button.textContent = '重试';
  button.onclick = () => location.reload();
  box.append(text, button);
  document.body.append(box);
}
