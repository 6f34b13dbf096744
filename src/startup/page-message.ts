/** Shows a plain text and a reload button on the page, for failures in which no window can be built. */
export function showPageMessage(text: string): void {
  const box = document.createElement('div');
  box.id = 'message';
  box.setAttribute('role', 'alert');
  const button = document.createElement('button');
  button.textContent = '重试';
  button.onclick = () => location.reload();
  box.append(text, button);
  document.body.append(box);
}
